import { sha256 } from '#core/ids/sha256.ts'
import { drawRegisterPage, soldOn } from '../media/drawRegisterPage.ts'
import type { Colour } from '../media/Raster.ts'

/** Large enough to be read; a PNG of a photo's size would weigh more than a megabyte. */
const LONG_SIDE = 720

const [SOLD, RATE, AMOUNT] = [4, 5, 6]
const DOUBTED: Colour = [255, 214, 120]
const ANSWERED: Colour = [178, 232, 190]

/** What the row's amount has to be. */
export function rightAmount(noticeId: string, row: number): number {
  const cells = soldOn(noticeId)[row - 1] ?? []
  return Number(cells[SOLD]) * Number(cells[RATE])
}

/** The page on which the desk has marked a row, whose amount is wrong; or as somebody's answer makes it. */
export function markedPage(noticeId: string, row: number, answer?: number) {
  const amount = String(answer ?? rightAmount(noticeId, row) + 90)
  const rows = soldOn(noticeId).map((cells, at) => (at === row - 1 ? cells.with(AMOUNT, amount) : cells))
  const marked = { row, colour: answer === undefined ? DOUBTED : ANSWERED }
  return drawRegisterPage(noticeId, { rows, marked, longSide: LONG_SIDE, isPng: true })
}

export const digestOf = async (page: ReturnType<typeof markedPage>): Promise<string> => sha256(await page.bytes())

/** With the digest by which the phone knows that it has the whole picture. */
export async function pngAnswer(page: ReturnType<typeof markedPage>, headers: Record<string, string> = {}) {
  const more = { 'Content-Type': page.mime, 'X-Content-SHA256': await digestOf(page) }
  return new Response(await page.bytes(), { headers: { ...more, ...headers } })
}
