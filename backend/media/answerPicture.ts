/*
 * Turns a picture into an HTTP answer. For the small size it takes the thumb, or the whole image
 * where there is none; a file that is no image gets 404.
 */
import { refuse } from '../answers.ts'
import type { Picture } from './Picture.ts'

export type Shown = Pick<Picture, 'mime' | 'bytes' | 'thumb'>

export async function answerPicture({ mime, bytes, thumb }: Shown, size?: 'small'): Promise<Response> {
  const answer = (content: Uint8Array<ArrayBuffer>, type: string) =>
    new Response(content, { headers: { 'Content-Type': type || 'application/octet-stream' } })
  if (!size) return answer(await bytes(), mime)
  if (thumb) return answer(await thumb(), 'image/jpeg')
  return mime.startsWith('image/') ? answer(await bytes(), mime) : refuse(404, 'This file has no small picture')
}
