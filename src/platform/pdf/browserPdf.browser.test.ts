/*
 * Builds a small PDF by hand and lets the real reader open, measure and draw it, then checks that
 * a broken file is refused. The colours of the drawn pixels show whether both the picture and the
 * tick came through.
 */
import { expect, test } from 'vitest'
import { browserPdf } from './browserPdf.ts'

/** A page of 100 × 100 that a picture covers, and over it a tick, in a typeface that only the reader itself has. */
const scanned = (picture: string, bytes: string) => {
  const stream = (head: string, content: string) =>
    `<< ${head} /Length ${content.length} >>\nstream\n${content}\nendstream`
  // The picture is stretched over the whole page first; then "1 g" sets white for the tick, so
  // that it stands out on black.
  const drawing = 'q 100 0 0 100 0 0 cm /Scan Do Q 1 g BT /Ticks 100 Tf 10 10 Td (4) Tj ET'
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R] /Count 1 >>',
    '<< /Type /Page /Parent 2 0 R /MediaBox [0 0 100 100] /Contents 4 0 R' +
      ' /Resources << /XObject << /Scan 5 0 R >> /Font << /Ticks 6 0 R >> >> >>',
    stream('', drawing),
    stream(`/Type /XObject /Subtype /Image /Width 8 /Height 8 /ColorSpace /DeviceGray ${picture}`, bytes),
    '<< /Type /Font /Subtype /Type1 /BaseFont /ZapfDingbats >>',
  ]
  // Objects are numbered from 1 in list order, and references such as "5 0 R" rely on that order.
  const text = objects.map((object, index) => `${index + 1} 0 obj\n${object}\nendobj\n`).join('')
  // One byte for each letter: a Blob made from the string would encode '\xff' as two bytes.
  return new Blob([Uint8Array.from(`%PDF-1.4\n${text}trailer\n<< /Root 1 0 R >>`, (letter) => letter.charCodeAt(0))])
}

test('a paper as a fax machine writes it is seen, with the tick on it', async () => {
  const fax = '/BitsPerComponent 1 /Filter /CCITTFaxDecode /DecodeParms << /K -1 /Columns 8 /Rows 8 /BlackIs1 true >>'
  // Eight lines, each like the one before: all of it is black.
  const pdf = await browserPdf().open(scanned(fax, '\xff\x00\x10\x01'))
  expect([pdf.pageCount, await pdf.size(1)]).toEqual([1, { width: 100, height: 100 }])
  // 144 dots per inch are twice the page's own size, hence 200 × 200 pixels.
  const drawn = await createImageBitmap(await pdf.draw(1, 144))
  const canvas = new OffscreenCanvas(drawn.width, drawn.height).getContext('2d')!
  canvas.drawImage(drawn, 0, 0)
  const { data } = canvas.getImageData(0, 0, 200, 200)
  // Every fourth value is a pixel's red, so the count is divided by 200 × 200.
  const light = data.filter((value, index) => index % 4 === 0 && value > 128).length / 40_000
  expect([...data.slice(0, 3)]).toEqual([0, 0, 0])
  // Too little light means a missing tick, too much a missing picture.
  expect(light).toBeGreaterThan(0.05)
  expect(light).toBeLessThan(0.6)
  await pdf.close()
  await expect(browserPdf().open(new Blob(['%PDF-1.4 broken']))).rejects.toThrow()
})
