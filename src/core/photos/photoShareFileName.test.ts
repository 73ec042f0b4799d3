/*
 * Pins down which names of a photo are kept when it is shared, which are replaced by a dated one,
 * and how the ending is chosen.
 */
import { expect, test } from 'vitest'
import { photoShareFileName } from './photoShareFileName.ts'

/**
 * Months count from 0, so this is 3 March, 09:05 local time.
 */
const sent = new Date(2026, 2, 3, 9, 5)
const MEDIUM = 'a1b2c3d4-0000-4000-8000-000000000000'

// An unknown type falls back on the kind. The 80 letters are counted before the ending is added,
// and a leading dot starts no ending.
test.each([
  ['IMG_2031.HEIC', 'image/heic', 'image', 'IMG_2031.heic'],
  ['a/b:c?.png', 'IMAGE/PNG', 'image', 'a_b_c_.png'],
  ['scaled_12.jpg', 'image/jpeg', 'image', 'Brevanto-03-03-2026-0905-a1b2.jpg'],
  ['1772520300123.jpg', 'image/jpeg', 'image', 'Brevanto-03-03-2026-0905-a1b2.jpg'],
  [`photo ${MEDIUM}.jpg`, '', 'image', 'Brevanto-03-03-2026-0905-a1b2.jpg'],
  ['', 'text/plain', 'file', 'Brevanto-03-03-2026-0905-a1b2.pdf'],
  [`${'x'.repeat(120)}.pdf`, 'application/pdf', 'file', `${'x'.repeat(80)}.pdf`],
  ['.hidden', 'image/jpeg', 'image', '.hidden.jpg'],
])('%j as %s is shared under a name that says something', (name, mime, kind, shared) => {
  expect(photoShareFileName({ mediaId: MEDIUM, name, mime, kind }, sent)).toBe(shared)
})

test('without an id of four letters the name ends with the time', () => {
  const photo = { mediaId: 'ab', name: '', mime: 'image/jpeg', kind: 'image' }
  expect(photoShareFileName(photo, sent)).toBe('Brevanto-03-03-2026-0905.jpg')
})
