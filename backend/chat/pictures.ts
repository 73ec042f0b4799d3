/*
 * Makes the files of the demo chat from nothing but a name: a PNG of a handwritten register page
 * and a PDF with one line of text. Both formats are put together byte by byte, so lengths, offsets
 * and checksums must be worked out from the finished content. drawnPage fills a grid of grey
 * values, packs it and wraps it with pngChunk, which relies on crc.
 */
import { chance } from '../demo.ts'

const WIDTH = 480
const HEIGHT = 640
const LINE = 28

/** A page of a register in somebody's handwriting, as PNG: the same for the same name. */
export async function drawnPage(name: string): Promise<Uint8Array<ArrayBuffer>> {
  const next = chance(name)
  // A PNG row begins with a byte that names its filter, hence WIDTH + 1. The fill of 238 is the
  // paper's grey, so the loop below must set that first byte to 0, for no filter.
  const rows = new Uint8Array((WIDTH + 1) * HEIGHT).fill(238)
  const ink = (x: number, y: number, shade: number) => {
    // Without these bounds a stroke past the right edge would run on: x = 480 in row 0 is index
    // 481, the filter byte of row 1.
    if (x >= 0 && x < WIDTH && y >= 0 && y < HEIGHT) rows[y * (WIDTH + 1) + 1 + x] = shade
  }
  for (let y = 0; y < HEIGHT; y++) {
    rows[y * (WIDTH + 1)] = 0
    for (const x of [40, 260, 330, 400]) ink(x, y, 150)
    if (y % LINE === 0) for (let x = 0; x < WIDTH; x++) ink(x, y, 190)
  }
  for (let line = 2; line < HEIGHT / LINE - 1; line++) {
    for (const [from, length] of [
      [50, 90 + next() * 100],
      [275, 35],
      [345, 35],
      [412, 45],
    ] as const) {
      let y = line * LINE - 9
      for (let x = from; x < from + length; x++) {
        // A random step of at most 3 either way, plus a pull of 0.3 of the distance back to the
        // line, keeps the stroke shaky but near its line.
        y += Math.round((next() - 0.5) * 6 + (line * LINE - 9 - y) * 0.3)
        if (next() > 0.1) for (const dy of [0, 1]) ink(x, y + dy, 50)
      }
    }
  }
  // The bytes after the bit depth stay 0: greyscale, the standard compression and filtering, no
  // interlacing.
  const size = new DataView(new ArrayBuffer(13))
  size.setUint32(0, WIDTH)
  size.setUint32(4, HEIGHT)
  // 8 bits of grey
  size.setUint8(8, 8)
  // "deflate" here means the zlib format, which PNG requires; "deflate-raw" would lack its header
  // and checksum.
  const packed = new Blob([rows]).stream().pipeThrough(new CompressionStream('deflate'))
  const parts = [
    new Uint8Array([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]),
    pngChunk('IHDR', new Uint8Array(size.buffer)),
    pngChunk('IDAT', new Uint8Array(await new Response(packed).arrayBuffer())),
    pngChunk('IEND', new Uint8Array()),
  ]
  return new Uint8Array(await new Blob(parts).arrayBuffer())
}

/**
 * Twelve bytes beside the data: length, type and checksum of four each. DataView writes big-endian
 * by default, as PNG wants.
 */
function pngChunk(type: string, data: Uint8Array): Uint8Array<ArrayBuffer> {
  const chunk = new Uint8Array(data.length + 12)
  const view = new DataView(chunk.buffer)
  view.setUint32(0, data.length)
  chunk.set(new TextEncoder().encode(type), 4)
  chunk.set(data, 8)
  // The checksum covers type and data, but not the length.
  view.setUint32(data.length + 8, crc(chunk.subarray(4, data.length + 8)))
  return chunk
}

function crc(bytes: Uint8Array): number {
  let rest = -1
  for (const byte of bytes) {
    rest ^= byte
    for (let bit = 0; bit < 8; bit++) rest = rest & 1 ? (rest >>> 1) ^ 0xedb88320 : rest >>> 1
  }
  return ~rest >>> 0
}

/** One page with a line of plain letters on it. */
export function typedPdf(title: string): Uint8Array<ArrayBuffer> {
  // Brackets and backslashes would end or escape the PDF string, so they are dropped from the
  // title.
  const text = `BT /F1 18 Tf 50 780 Td (${title.replace(/[()\\]/g, '')}) Tj ET`
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R] /Count 1 >>',
    '<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Contents 4 0 R /Resources << /Font << /F1 5 0 R >> >> >>',
    `<< /Length ${text.length} >>\nstream\n${text}\nendstream`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica >>',
  ]
  let pdf = '%PDF-1.4\n'
  // Notes where each object starts before appending it; the first stands at 9, right after the
  // header. Offsets count characters, which equal bytes for an ASCII title.
  const places = objects.map((object, index) => {
    const place = pdf.length
    pdf += `${index + 1} 0 obj\n${object}\nendobj\n`
    return `${String(place).padStart(10, '0')} 00000 n \n`
  })
  // One entry more than there are objects, because entry 0 is the head of the free list. Entries
  // must be exactly 20 bytes long, hence the space before the line break.
  const table = `xref\n0 ${objects.length + 1}\n0000000000 65535 f \n${places.join('')}`
  const end = `trailer\n<< /Size ${objects.length + 1} /Root 1 0 R >>\nstartxref\n${pdf.length}\n%%EOF\n`
  return new TextEncoder().encode(pdf + table + end)
}
