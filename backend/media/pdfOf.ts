/*
 * Writes PDF files as text. Objects are numbered from 1 by their place in the list, so references
 * between them depend on that order; pdfOfPhotos puts the catalogue and the page list first, then
 * three objects per photo.
 */
import type { Picture } from './Picture.ts'

/** The first object is the catalogue. */
export function pdfOf(objects: readonly string[]): Uint8Array<ArrayBuffer> {
  let pdf = '%PDF-1.4\n'
  const places = objects.map((object, index) => {
    // Counts characters where the table needs bytes, so the objects must be plain ASCII.
    const place = pdf.length
    pdf += `${index + 1} 0 obj\n${object}\nendobj\n`
    return `${String(place).padStart(10, '0')} 00000 n \n`
  })
  const table = `xref\n0 ${objects.length + 1}\n0000000000 65535 f \n${places.join('')}`
  const end = `trailer\n<< /Size ${objects.length + 1} /Root 1 0 R >>\nstartxref\n${pdf.length}\n%%EOF\n`
  return new TextEncoder().encode(pdf + table + end)
}

/** One photo (a JPEG) to a page. */
export async function pdfOfPhotos(photos: readonly Picture[]): Promise<Uint8Array<ArrayBuffer>> {
  // Page, drawing and image follow each other: 3, 4 and 5 for the first photo, 6, 7 and 8 for the
  // second.
  const pages = photos.map((_photo, index) => `${3 + 3 * index} 0 R`)
  const objects = ['<< /Type /Catalog /Pages 2 0 R >>']
  objects.push(`<< /Type /Pages /Kids [${pages.join(' ')}] /Count ${pages.length} >>`)
  for (const [index, { width, height, bytes }] of photos.entries()) {
    const at = 3 + 3 * index
    const size = `${width} ${height}`
    const use = `/Resources << /XObject << /P ${at + 2} 0 R >> >> /Contents ${at + 1} 0 R`
    objects.push(`<< /Type /Page /Parent 2 0 R /MediaBox [0 0 ${size}] ${use} >>`)
    const paint = `${width} 0 0 ${height} 0 0 cm /P Do`
    objects.push(`<< /Length ${paint.length} >>\nstream\n${paint}\nendstream`)
    // Hex keeps the image within ASCII; the closing sign ends the data.
    const hex = `${Array.from(await bytes(), (byte) => byte.toString(16).padStart(2, '0')).join('')}>`
    const shape = `/Type /XObject /Subtype /Image /Width ${width} /Height ${height}`
    const kind = '/ColorSpace /DeviceRGB /BitsPerComponent 8 /Filter [/ASCIIHexDecode /DCTDecode]'
    objects.push(`<< ${shape} ${kind} /Length ${hex.length} >>\nstream\n${hex}\nendstream`)
  }
  return pdfOf(objects)
}
