import { pdfOf } from '../media/pdfOf.ts'

const LINE = 26
const MOST_LINES = 25

/** Pages with plain letters on them. Where there are several, the first lists the others, and its lines lead there. */
export function typedPdf(title: string, pageCount = 1): Uint8Array<ArrayBuffer> {
  const objects: string[] = []
  const add = (object: string) => objects.push(object)
  // 1 is the catalogue, 2 the tree of pages, 3 the typeface; then two for each page, and the links of the first.
  const pageAt = (index: number) => 4 + 2 * index
  const listed = Array.from({ length: Math.min(pageCount - 1, MOST_LINES) }, (_, index) => index + 1)
  const pages = Array.from({ length: pageCount }, (_, index) => index)
  const linkAt = (index: number) => pageAt(pageCount) + index - 1
  const topOf = (index: number) => 780 - LINE * (index + 1)
  add('<< /Type /Catalog /Pages 2 0 R >>')
  add(`<< /Type /Pages /Kids [${pages.map((index) => `${pageAt(index)} 0 R`).join(' ')}] /Count ${pageCount} >>`)
  add('<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica >>')
  for (const index of pages) {
    const links =
      index === 0 && listed.length > 0 ? ` /Annots [${listed.map((to) => `${linkAt(to)} 0 R`).join(' ')}]` : ''
    const shape = '/Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Resources << /Font << /F1 3 0 R >> >>'
    add(`<< ${shape} /Contents ${pageAt(index) + 1} 0 R${links} >>`)
    const name = index === 0 ? title : `${title}, page ${index + 1}`
    const lines = [written(name, 780), ...(index === 0 ? listed : []).map((to) => written(`Page ${to + 1}`, topOf(to)))]
    const text = lines.join('\n')
    add(`<< /Length ${text.length} >>\nstream\n${text}\nendstream`)
  }
  for (const to of listed) {
    const rect = `[50 ${topOf(to) - 6} 300 ${topOf(to) + 18}]`
    add(`<< /Type /Annot /Subtype /Link /Border [0 0 0] /Rect ${rect} /Dest [${pageAt(to)} 0 R /Fit] >>`)
  }
  return pdfOf(objects)
}

const written = (text: string, height: number) =>
  `BT /F1 18 Tf 50 ${height} Td (${text.replace(/[^ -~]|[()\\]/g, '')}) Tj ET`
