/*
 * Makes the texts that describe an attached file: its full name, a short one for narrow places,
 * and its size.
 */
import type { ChatAttachment } from './ChatAttachment.ts'

const MOST_LETTERS = 60

/** What a file is called on the screen, in whole. */
export function attachedFileName({ name, url }: Pick<ChatAttachment, 'name' | 'url'>): string {
  // What follows `?` or `#` is no part of the name.
  const [path = ''] = url.split(/[?#]/)
  return name.trim() || decoded(path.slice(path.lastIndexOf('/') + 1)) || 'file.pdf'
}

/** Sixty letters, as people count them; the ending stays. */
export function shortFileName(name: string): string {
  // Split by what is seen as one letter, so that a Hindi syllable or an emoji is never cut in two.
  const letters = [...new Intl.Segmenter().segment(name)].map(({ segment }) => segment)
  if (letters.length <= MOST_LETTERS) return name
  const dot = letters.lastIndexOf('.')
  // An ending has at most six letters with its dot, which must not be the first letter.
  const ending = dot > 0 && letters.length - dot <= 6 ? letters.slice(dot) : []
  return [...letters.slice(0, MOST_LETTERS - 1 - ending.length), '…', ...ending].join('')
}

export const mediaMimeType = ({ mime }: Pick<ChatAttachment, 'mime'>): string => mime || 'application/pdf'

export function fileSizeText(bytes: number): string {
  if (bytes < 1024) return `${bytes} B`
  return bytes < 1024 * 1024 ? `${Math.round(bytes / 1024)} KB` : `${(bytes / 1024 / 1024).toFixed(1)} MB`
}

function decoded(name: string): string {
  try {
    // A stray `%`, as in `100%.pdf`, makes the decoding throw; the name is then shown as it came.
    return decodeURIComponent(name)
  } catch {
    return name
  }
}
