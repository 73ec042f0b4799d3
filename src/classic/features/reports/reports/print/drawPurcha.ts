// biome-ignore-all lint/plugin/colourInCode: paper knows no tokens
import { PDFDocument, registerStdFonts } from 'pdfkit'
import { toBlob } from 'pdfkit/output'
import Helvetica from 'pdfkit/standard-fonts/Helvetica'
import HelveticaBold from 'pdfkit/standard-fonts/HelveticaBold'
import { Pen } from './Pen.ts'
import type { PrintedPage, PrintedRow } from './purchaPages.ts'
import { type Script, scriptRuns } from './scriptRuns.ts'

/**
 * The first three fields come from the caller and pages from purchaPages, which has already cut
 * the rows, so nothing here wraps a table or counts what fits.
 */
export interface PurchaPrint {
  readonly pages: readonly PrintedPage[]
  readonly shopName: string
  /** "" leaves a line to write on. */
  readonly date: string
  /**
   * Goes only into the file's metadata; the head prints date instead.
   */
  readonly madeAt: Date
}

/** In points; the page is A4. */
const PAGE = [595.28, 841.89] as const
/**
 * Points left free at the left and right, and at the top and bottom.
 */
const [SIDE, TOP] = [16, 14]
const WIDTH = PAGE[0] - 2 * SIDE
const HEAD_ROW = 27
/**
 * The order must match the cells of PrintedRow, which are looked up by the same index. The widths
 * add up to 554 points and have to stay within WIDTH, 563.28, as the table is centred in it.
 */
const COLUMNS = [
  ['No', 26],
  ['Brand', 200],
  ['Open', 42],
  ['Receipt', 48],
  ['Total', 44],
  ['Sale', 42],
  ['Rate', 46],
  ['Amount', 62],
  ['Close', 44],
] as const
const BRAND = 1
/**
 * The names take the colours by position, so both lists must keep one order. The cast is needed
 * because split returns a plain string[].
 */
const [BLACK, BAND, TOTAL, SOFT, FAINT, BRAND_INK, WATERMARK] =
  '#000000 #eeeeee #e0e0e0 #757575 #9e9e9e #1a1a2e #efeff5'.split(' ') as [
    string,
    string,
    string,
    string,
    string,
    string,
    string,
  ]
/**
 * In radians, about 28.6 degrees.
 */
const TURN = 0.5

/** `typeface` fetches the file of a script; only those that the report needs are asked for. */
export async function drawPurcha(
  { pages, shopName, date, madeAt }: PurchaPrint,
  typeface: (script: Exclude<Script, 'latin'>) => Promise<Uint8Array>,
): Promise<Blob> {
  registerStdFonts(Helvetica, HelveticaBold)
  const title = 'Brevanto Purcha Report'
  const info = { Author: 'Brevanto', Creator: 'Brevanto', Producer: 'Brevanto', Title: title, CreationDate: madeAt }
  // The loop below adds each page itself, so an automatic first one would leave a blank sheet.
  // Everything is placed by its own coordinates, hence no margin.
  const paper = new PDFDocument({ size: PAGE, margin: 0, autoFirstPage: false, info })
  // These texts and the shop's name can hold Indian letters. The other cells carry figures, and
  // the group is one of a few English labels. Any new text in another script has to be added here,
  // or its typeface is not loaded.
  const texts = pages.flatMap(({ title, rows }) => [title, ...rows.map(({ cells }) => cells[BRAND]!)])
  const scripts = new Set([shopName, ...texts].flatMap(scriptRuns).map(({ script }) => script))
  // Each typeface is registered under the name of its script, and before any page is drawn. A
  // failed fetch rejects the whole print.
  for (const script of scripts) if (script !== 'latin') paper.registerFont(script, await typeface(script))
  const pen = new Pen(paper)

  for (const [at, page] of pages.entries()) {
    paper.addPage()
    // Goes first because later paint covers earlier: the table and its text must lie on top of the
    // word.
    drawWatermark(paper, pen)
    drawHead(paper, pen, page, shopName, date)
    drawTable(paper, pen, page)
    const foot = `Brevanto   |   Smart Sale Register   |   Page ${at + 1} of ${pages.length}`
    const place = { x: SIDE, y: PAGE[1] - TOP - 9, width: WIDTH, height: 9 }
    pen.write(foot, place, { size: 7, colour: FAINT, align: 'center' })
  }
  // The blob is asked for before end() closes the document, and its promise is returned unawaited,
  // so end() is still reached.
  const file = toBlob(paper)
  paper.end()
  return file
}

/** As large as the page holds it when it is turned. */
function drawWatermark(paper: PDFDocument, pen: Pen): void {
  const word = 'BREVANTO'
  // The width at size 1, so that multiplying by a size gives the real width; high is the matching
  // share for the height.
  const [wide, high] = [pen.widthOf(word, 1, true), 0.72]
  const [sin, cos] = [Math.sin(TURN), Math.cos(TURN)]
  // A box w by h turned by an angle covers w·cos + h·sin across and w·sin + h·cos down. The
  // smaller quotient fits both sides of the paper.
  const size = Math.min(PAGE[0] / (wide * cos + high * sin), PAGE[1] / (wide * sin + high * cos))
  const middle = [PAGE[0] / 2, PAGE[1] / 2] as const
  paper
    .save()
    .rotate((-TURN * 180) / Math.PI, { origin: middle })
    .fillColor(WATERMARK)
  // The rotation turns about the middle of the page, so the word is centred there: half its width
  // to the left, and its baseline half its height below.
  pen.line(word, middle[0] - (wide * size) / 2, middle[1] + (high * size) / 2, size, true)
  paper.restore()
}

function drawHead(paper: PDFDocument, pen: Pen, { group, title }: PrintedPage, shopName: string, date: string): void {
  // The group gets one third and the title two, with 12 points between: 183.76 + 12 + 367.52 =
  // 563.28.
  const left = (WIDTH - 12) / 3
  pen.write(group, { x: SIDE, y: TOP, width: left, height: 20 }, { size: 10, isBold: true, colour: BRAND_INK })
  const right = { x: SIDE + left + 12, y: TOP, width: 2 * left, height: 20 }
  pen.write(title, right, { size: 16, isBold: true, align: 'end' })
  const line = { y: TOP + 24, height: 13 }
  const dateWidth = 130
  pen.write(`Shop: ${shopName}`, { ...line, x: SIDE, width: WIDTH - dateWidth - 12 }, { size: 11 })
  const end = SIDE + WIDTH
  if (date) {
    pen.write(`Date: ${date}`, { ...line, x: end - dateWidth, width: dateWidth }, { size: 11, align: 'end' })
    return
  }
  // The label keeps 30 of the 130 points and ends where the 100-point writing line begins.
  pen.write('Date: ', { ...line, x: end - dateWidth, width: dateWidth - 100 }, { size: 11, align: 'end' })
  const y = line.y + line.height
  paper
    .moveTo(end - 100, y)
    .lineTo(end, y)
    .lineWidth(0.8)
    .stroke(BLACK)
}

function drawTable(paper: PDFDocument, pen: Pen, { rows, rowHeight }: PrintedPage): void {
  const top = TOP + 45
  const width = COLUMNS.reduce((sum, [, wide]) => sum + wide, 0)
  const start = SIDE + (WIDTH - width) / 2
  // Each x is the start plus the widths before it: the table begins at 20.64, so Brand begins at
  // 46.64.
  const columns = COLUMNS.map(([label, wide], at) => ({
    label,
    width: wide,
    x: COLUMNS.slice(0, at).reduce((x, [, before]) => x + before, start),
  }))
  // yOf(rows.length) is the lower edge of the last row. With 27 rows of 27 points that is 86 + 729
  // = 815, just above the foot at 818.89.
  const yOf = (row: number) => top + HEAD_ROW + row * rowHeight
  paper.rect(start, top, width, HEAD_ROW).fill(BAND)
  // All fills come before the texts and the grid, which they would otherwise cover.
  for (const [at, { kind }] of rows.entries()) {
    if (kind !== 'plain') paper.rect(start, yOf(at), width, rowHeight).fill(kind === 'band' ? BAND : TOTAL)
  }
  for (const [at, { label, ...place }] of columns.entries()) {
    const [inset, align] = at === BRAND ? ([3, 'start'] as const) : ([2, 'center'] as const)
    const box = { x: place.x + inset, width: place.width - 2 * inset }
    pen.write(String(at + 1), { ...box, y: top + 2, height: 9 }, { size: 8, isBold: true, colour: SOFT, align })
    pen.write(label, { ...box, y: top + 11, height: 14 }, { size: 11.5, isBold: true, align })
    for (const [row, printed] of rows.entries()) {
      const cell = { ...box, y: yOf(row) + 1, height: rowHeight - 2 }
      pen.write(printed.cells[at]!, cell, { ...writingOf(printed, at), align })
    }
  }
  // One line above the heads, one below them and one under each row; the last is also where the
  // vertical lines stop.
  const ends = [top, ...Array.from({ length: rows.length + 1 }, (_, row) => yOf(row))]
  for (const y of ends) paper.moveTo(start, y).lineTo(start + width, y)
  for (const x of [...columns.map(({ x }) => x), start + width]) paper.moveTo(x, top).lineTo(x, ends.at(-1)!)
  // The lines above only build one path, and this single stroke draws them all.
  paper.lineWidth(0.5).stroke(BLACK)
}

/**
 * Only a plain brand name may run over several lines; bands and the total are bold in the Brand
 * column, and other figures are bold only in the total.
 */
function writingOf({ kind }: PrintedRow, column: number) {
  if (column !== BRAND) return { size: 12, isBold: kind === 'total' }
  return kind === 'plain' ? { size: 11, lines: 4 } : { size: 11.5, isBold: true }
}
