/*
 * Pins down the names and sizes that a chat shows for a file, and the name under which it is
 * saved.
 */
import { expect, test } from 'vitest'
import { safeMediaFileName } from '#core/files/safeMediaFileName.ts'
import { attachedFileName, fileSizeText, shortFileName } from './attachedFile.ts'

// The first has 70 letters: 60 less the dots and `.pdf` leaves 55. `.invoice` is too long to count
// as an ending, and a dot at the very start begins none.
test.each([
  [`${'a'.repeat(66)}.pdf`, `${'a'.repeat(55)}….pdf`],
  [`${'a'.repeat(62)}.invoice`, `${'a'.repeat(59)}…`],
  [`.${'a'.repeat(69)}`, `.${'a'.repeat(58)}…`],
  ['short.pdf', 'short.pdf'],
])('%s is shown as %s', (name, shown) => expect(shortFileName(name)).toBe(shown))

test('a file without a name is called after its address', () => {
  const nameOf = (url: string, name = ' ') => attachedFileName({ url, name })
  expect([nameOf('/files/ab12?x=1'), nameOf(''), nameOf('/x', 'Bill.pdf')]).toEqual(['ab12', 'file.pdf', 'Bill.pdf'])
  expect([1023, 1536, 1_572_864].map(fileSizeText)).toEqual(['1023 B', '2 KB', '1.5 MB'])
})

// Letters of other scripts stay, while blanks, slashes and colons become underscores. `.pdf` is
// added only where the type is PDF and the name lacks it.
test.each([
  ['दैनिक बिक्री.pdf', '', 'दैनिक_बिक्री.pdf'],
  ['Rate list 2026.pdf', 'application/pdf', 'Rate_list_2026.pdf'],
  ['invoice', 'application/pdf', 'invoice.pdf'],
  ['invoice', 'image/png', 'invoice'],
  ['../../అమ్మకం:1', 'application/pdf', '.._.._అమ్మకం_1.pdf'],
  ['बिक्री '.repeat(20), 'application/pdf', `${'बिक्री_'.repeat(13)}.pdf`],
])('%s is saved as %s', (name, mime, saved) => expect(safeMediaFileName(name, mime)).toBe(saved))
