/*
 * Checks in a real browser that the size found is the size drawn, for a JPEG made on the spot, the
 * same JPEG with a stray byte in it, and a GIF whose frame is larger than its page. Bytes of
 * another kind must give undefined.
 */
import { expect, test } from 'vitest'
import { browserPictureSize } from './browserPictureSize.ts'

/** One frame of 3 × 2 points on a page of 1 × 1. */
const gif = [
  ...[0x47, 0x49, 0x46, 0x38, 0x39, 0x61, 1, 0, 1, 0, 0x80, 0, 0, 0, 0, 0, 255, 255, 255],
  ...[0x2c, 0, 0, 0, 0, 3, 0, 2, 0, 0, 2, 3, 0x84, 0x6f, 0x05, 0, 0x3b],
]

async function jpeg(): Promise<number[]> {
  // As large as the frame of the GIF, so that one expected size serves for all three.
  const canvas = new OffscreenCanvas(3, 2)
  canvas.getContext('2d')!.fillRect(0, 0, 3, 2)
  return [...new Uint8Array(await (await canvas.convertToBlob({ type: 'image/jpeg' })).arrayBuffer())]
}

/** Behind the first part, whose length it tells itself. */
const withStrayByte = (bytes: readonly number[]) => bytes.toSpliced(4 + bytes[4]! * 256 + bytes[5]!, 0, 7)

test('a picture is as large as the browser draws it, whatever its first bytes say', async () => {
  const size = (bytes: readonly number[]) => browserPictureSize(new Blob([new Uint8Array(bytes)]))
  const whole = await jpeg()
  const all = [whole, withStrayByte(whole), gif]
  expect(await Promise.all(all.map(size))).toEqual(all.map(() => ({ width: 3, height: 2 })))
  expect(await browserPictureSize(new Blob(['%PDF-1.7 no picture']))).toBeUndefined()
})
