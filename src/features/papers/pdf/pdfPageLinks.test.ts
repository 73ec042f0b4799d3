/*
 * Checks how links are read from a PDF's plain text, which link a tap finds, and the size in
 * pixels at which a page is drawn. The files are put together here, by `typedPdf` or by `written`.
 */
import { expect, test } from 'vitest'
import { typedPdf } from '#backend/chat/typedPdf.ts'
import { rasterSize } from './PdfPictures.ts'
import { linkAt, pdfPageLinks } from './pdfPageLinks.ts'

/**
 * Objects are numbered by their position from 1, so `3 0 R` means the third string.
 */
const written = (...objects: string[]) =>
  new TextEncoder().encode(objects.map((object, index) => `\n${index + 1} 0 obj\n${object}\nendobj`).join(''))

test('a table of contents leads to its pages, where it is tapped', () => {
  const links = pdfPageLinks(typedPdf('Rates', 3))
  expect([...links.keys()]).toEqual([1])
  const found = links.get(1)!
  expect(found.links).toEqual([
    { rect: { left: 50, top: 722, right: 300, bottom: 746 }, targetPage: 2 },
    { rect: { left: 50, top: 696, right: 300, bottom: 720 }, targetPage: 3 },
  ])
  // A box twice as large as the page, and higher: the page stands in its middle.
  const box = { width: 1190, height: 1784 }
  // The scale is 2, the smaller of 1190 / 595 and 1784 / 842, so the page is 1684 high and 50
  // pixels stay free above it. At 722 both links are in reach, but the centre of the first is 12
  // away and that of the second 14. The margin of 4 lets 302 still hit a link that ends at 300,
  // while 310 misses.
  const tap = (x: number, up: number) => linkAt(found, box, 2 * x, 50 + 2 * (842 - up))
  // Between two lines that both reach the finger the nearer one holds.
  expect([tap(100, 734), tap(100, 708), tap(100, 722), tap(302, 708), tap(310, 708), tap(100, 500)]).toEqual([
    2,
    3,
    2,
    3,
    undefined,
    undefined,
  ])
})

test('links are found as people write them, and nothing else is taken for one', () => {
  // The first page has no box and takes 300 × 400 from its parent. The second has five numbers
  // where four are needed, so it inherits too.
  const tree = (more: string) => [
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /MediaBox [0 0 300 400] /Kids [3 0 R 4 0 R] >>',
    `<< /Type /Page ${more} >>`,
    '<< /Type /Page /MediaBox [0 0 1 2 3] >>',
  ]
  // The corners come with the upper one first, 700 before 680, and have to be sorted.
  const link = (more: string) => `<< /Subtype /Link /Rect [10 700 200 680] ${more} >>`
  const targets = (file: Uint8Array) => [...pdfPageLinks(file)].map(([page, { links }]) => [page, links[0]?.targetPage])
  const annotated = tree('/Annots [5 0 R]')
  expect(pdfPageLinks(written(...annotated, link('/A << /S /GoTo /D [4 0 R /Fit] >>')))).toEqual(
    new Map([
      [
        1,
        {
          pageSize: { width: 300, height: 400 },
          links: [{ rect: { left: 10, top: 680, right: 200, bottom: 700 }, targetPage: 2 }],
        },
      ],
    ]),
  )
  // In turn: a target given by name, a target that is no page of the tree, and an annotation of
  // another subtype.
  for (const other of [link('/Dest (chapter)'), link('/Dest [9 0 R]'), '<< /Subtype /Text /Link /Dest [4 0 R] >>']) {
    expect(targets(written(...annotated, other))).toEqual([])
  }
  // Only a list written in the page itself is read; a reference to one isn't followed.
  expect(targets(written(...tree('/Annots 5 0 R'), link('/Dest [4 0 R]')))).toEqual([])
  expect(targets(new TextEncoder().encode('/Link and no file'))).toEqual([])
  // Changed later, as programs do it: the last word holds.
  const changed = new TextDecoder().decode(written(...annotated, link('/Dest [4 0 R]')))
  // The second object 5 points to object 3, which is page 1, so the link now leads to its own
  // page.
  expect(targets(new TextEncoder().encode(`${changed}\n5 0 obj\n${link('/Dest [3 0 R]')}\nendobj`))).toEqual([[1, 1]])
})

// In the first row the height decides: 1535 / 842 is about 1.823, and 595 times that is 1084.7,
// cut to 1084. The third row fails because 1 / 200 is below the narrowest shape allowed, 0.01.
test.each([
  [595, 842, 1, { width: 1084, height: 1535 }],
  [842, 595, 0.65, { width: 780, height: 551 }],
  [1, 200, 1, undefined],
  [Number.NaN, 842, 1, undefined],
  [595, 842, 0, undefined],
])('a page of %s × %s, at %s, is drawn as %o', (width, height, shrink, size) => {
  expect(rasterSize(width, height, shrink)).toEqual(size)
})
