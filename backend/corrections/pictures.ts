import { sha256 } from '#core/ids/sha256.ts'
import { drawRegisterPage } from '../media/drawRegisterPage.ts'

/** Large enough to be read; a PNG of a photo's size would weigh more than a megabyte. */
const LONG_SIDE = 720

/** The page that the desk has marked; with a title, as it shall be reviewed. */
export const markedPage = (noticeId: string, title?: string) =>
  drawRegisterPage(noticeId, { longSide: LONG_SIDE, isPng: true, ...(title !== undefined && { title }) })

export const digestOf = async (page: ReturnType<typeof markedPage>): Promise<string> => sha256(await page.bytes())

/** With the digest by which the phone knows that it has the whole picture. */
export async function pngAnswer(page: ReturnType<typeof markedPage>, headers: Record<string, string> = {}) {
  const more = { 'Content-Type': page.mime, 'X-Content-SHA256': await digestOf(page) }
  return new Response(await page.bytes(), { headers: { ...more, ...headers } })
}
