/**
 * Turns raw RGB pixels into a complete PNG in memory. The rows are laid out and deflated as one
 * stream, then wrapped with size and end marker into chunks, each with its own length and
 * checksum.
 */
interface Pixels {
  readonly width: number
  readonly height: number
  /** Red, green and blue of each pixel. */
  readonly data: Uint8ClampedArray
}

export async function png({ width, height, data }: Pixels): Promise<Uint8Array<ArrayBuffer>> {
  const rows = new Uint8Array((width * 3 + 1) * height)
  // Each row starts with one byte that stays 0, PNG's mark for an unfiltered row. At width 2 a row
  // takes 7 bytes, so row 1 has its colours from byte 8.
  for (let y = 0; y < height; y++) rows.set(data.subarray(y * width * 3, (y + 1) * width * 3), y * (width * 3 + 1) + 1)
  const size = new DataView(new ArrayBuffer(13))
  size.setUint32(0, width)
  size.setUint32(4, height)
  // 8 bits for each of three colours
  size.setUint16(8, 0x0802)
  const packed = new Blob([rows]).stream().pipeThrough(new CompressionStream('deflate'))
  const parts = [
    new Uint8Array([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]),
    chunk('IHDR', new Uint8Array(size.buffer)),
    chunk('IDAT', new Uint8Array(await new Response(packed).arrayBuffer())),
    chunk('IEND', new Uint8Array()),
  ]
  return new Uint8Array(await new Blob(parts).arrayBuffer())
}

function chunk(type: string, data: Uint8Array): Uint8Array<ArrayBuffer> {
  const whole = new Uint8Array(data.length + 12)
  const view = new DataView(whole.buffer)
  view.setUint32(0, data.length)
  whole.set(new TextEncoder().encode(type), 4)
  whole.set(data, 8)
  // The checksum covers type and data but not the length.
  view.setUint32(data.length + 8, crc(whole.subarray(4, data.length + 8)))
  return whole
}

function crc(bytes: Uint8Array): number {
  let rest = -1
  for (const byte of bytes) {
    rest ^= byte
    for (let bit = 0; bit < 8; bit++) rest = rest & 1 ? (rest >>> 1) ^ 0xedb88320 : rest >>> 1
  }
  // The shift by 0 makes the signed result unsigned.
  return ~rest >>> 0
}
