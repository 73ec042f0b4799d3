import { shownServerText, statusText } from '#core/server/errorWords.ts'

const MOST_LETTERS = 150

/** A text of the smart sale's server as a user may read it. It reports more of its inside than others do. */
export function scrubServerErrorText(text: string, status: number): string {
  const isCode = text.includes('::') || text.includes('()') || (text.includes('_') && text.includes('.'))
  if (isCode || text.length > MOST_LETTERS || shownServerText(text, status) !== text) return statusText(status)
  return text.replace(/\s+/g, ' ').trim()
}
