/*
 * Builds tiny JPEG and PNG files byte by byte and checks what is read from their headers. The
 * helpers nest: numbers make an EXIF entry, that makes a segment, and segments after the two
 * opening bytes make a JPEG without any real picture data. The same parts serve to check that
 * camera notes are removed, and that damaged input yields undefined instead of an exception.
 */
import { expect, test } from 'vitest'
import { findExifOrientation, looksLikeImage, probePage, withoutCameraNotes } from './imageHeader.ts'

const text = (letters: string) => [...letters].map((letter) => letter.charCodeAt(0))
/**
 * The length counts its own two bytes but not the marker. Its high byte is fixed at 0, so `data`
 * may hold at most 253 bytes.
 */
const segment = (marker: number, data: readonly number[]) => [0xff, marker, 0, data.length + 2, ...data]
/**
 * Height comes before width: 0x0bb8 is 3000 and 0x0fa0 is 4000, as in `big`.
 */
const frame = segment(0xc0, [8, 0x0b, 0xb8, 0x0f, 0xa0, 3])
/** One entry, of 16 bits, in a directory right after the head. */
const exif = (order: 'II' | 'MM', tag: number, value: number) => {
  const number = (size: number, of: number) => {
    const bytes = Array.from({ length: size }, (_, index) => (of >> (8 * index)) & 255)
    return order === 'II' ? bytes : bytes.reverse()
  }
  // Twelve bytes: tag, type 3 for 16 bits, a count of 1, and a field of four bytes that the value
  // fills from the front in either byte order.
  const entry = [...number(2, tag), ...number(2, 3), ...number(4, 1), ...number(2, value), 0, 0]
  return segment(0xe1, [
    ...text('Exif\0\0'),
    ...text(order),
    ...number(2, 42),
    ...number(4, 8),
    ...number(2, 1),
    ...entry,
  ])
}
const jpeg = (...parts: readonly (readonly number[])[]) => new Uint8Array([0xff, 0xd8, ...parts.flat()])
const big = { mime: 'image/jpeg', width: 4000, height: 3000 }

test.each([
  ['a plain photo', jpeg(frame), big],
  ['fill bytes and other segments before the size', jpeg([0xff], segment(0xe0, text('JFIF')), frame), big],
  ['one on its side, little end first', jpeg(exif('II', 0x0112, 6), frame), { ...big, orientation: 6 }],
  ['one on its side, big end first', jpeg(exif('MM', 0x0112, 8), frame), { ...big, orientation: 8 }],
  ['EXIF that tells no orientation', jpeg(exif('II', 0x010f, 6), frame), big],
  ['a table that only looks like the size', jpeg(segment(0xc4, [0, 1, 2, 3, 4, 5, 6]), frame), big],
  ['the picture before any size', jpeg(segment(0xda, [1, 2]), frame), undefined],
  ['a segment that is cut off', jpeg([0xff, 0xe1, 0xff, 0xff, 1, 2, 3]), undefined],
  [
    'a PNG',
    new Uint8Array([0x89, ...text('PNG\r\n\x1a\n'), 0, 0, 0, 13, ...text('IHDR'), 0, 0, 2, 0, 0, 0, 1, 0, 8, 2]),
    { mime: 'image/png', width: 512, height: 256 },
  ],
  ['a page of text', new Uint8Array(text('<!doctype html><html></html>')), undefined],
])('the header of %s', (_what, bytes, info) => {
  expect(probePage(bytes)).toEqual(info)
})

test('a photo loses what the camera has noted, but not which side is up', async () => {
  const bytesOf = async (...parts: readonly (readonly number[])[]) =>
    new Uint8Array(await (await withoutCameraNotes(new Blob([jpeg(...parts)]))).arrayBuffer())
  const place = segment(0xe1, text('Exif\0\0 15.3647 N'))
  // The last bytes look like one more EXIF segment, but they follow the start of the picture
  // (0xda) and so must survive.
  const picture = [...frame, ...segment(0xda, [1, 2]), 0xff, 0xe1, 7]
  const cleaned = await bytesOf(segment(0xe0, text('JFIF')), exif('II', 0x0112, 6), place, picture)
  expect(probePage(cleaned)).toEqual({ ...big, orientation: 6 })
  expect(String.fromCharCode(...cleaned)).not.toContain('15.3647')
  expect([...cleaned.subarray(-picture.length)]).toEqual(picture)
  // Without an orientation to keep, no new EXIF segment is put in.
  expect(await bytesOf(place, picture)).toEqual(jpeg(picture))
})

test('a damaged EXIF directory is no reason to fail', () => {
  const whole = exif('II', 0x0112, 6)
  // Byte 14 is the lowest of the directory's offset: 200 in place of 8 points far beyond the 22
  // bytes that are there.
  const far = whole.toSpliced(14, 1, 200)
  expect(findExifOrientation(jpeg(far, frame))).toBeUndefined()
  // The whole is 34 bytes long, so the segment now claims more than is left.
  expect(findExifOrientation(jpeg(whole).subarray(0, 30))).toBeUndefined()
})

test('pictures are known by their first bytes', () => {
  const known = ['\xff\xd8\xff\xe0 a jpeg ', '\x89PNG\r\n\x1a\n    ', 'RIFF1234WEBP', 'GIF89a      ', '1234ftypheic']
  expect(known.map((start) => looksLikeImage(new Uint8Array(text(start))))).toEqual(known.map(() => true))
  expect(looksLikeImage(new Uint8Array(text('<!doctype html>')))).toBe(false)
  // The right beginning isn't enough: fewer than 12 bytes are refused.
  expect(looksLikeImage(new Uint8Array([0xff, 0xd8, 0xff]))).toBe(false)
})
