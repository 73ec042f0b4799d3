import { chance } from '../demo.ts'
import { productNamed } from '../stock/demoGoods.ts'
import { jpeg } from './jpeg.ts'
import { drawn, once, type Picture } from './Picture.ts'
import { png } from './png.ts'
import { BLUE_INK, type Colour, INK, Raster, textWidth } from './Raster.ts'

export interface PageForm {
  readonly title?: string
  readonly heads?: readonly string[]
  /** What stands in each row, column by column. */
  readonly rows?: readonly (readonly string[])[]
  /** In pixels: 1600 unless given. */
  readonly longSide?: number
  /** A hand that shook while it took the photo. */
  readonly isBlurred?: boolean
  /** Stored on its side, with a note how to turn it. */
  readonly isSideways?: boolean
  readonly isPng?: boolean
  /** A row, from 1, that the desk points at. */
  readonly marked?: { readonly row: number; readonly colour: Colour }
}

/** Where something is written on a page, in pixels of the photo. */
export interface Cell {
  readonly row: number
  readonly column: number
  readonly text: string
  readonly x: number
  readonly y: number
  readonly width: number
  readonly height: number
}

export interface RegisterPage extends Picture {
  readonly cells: () => readonly Cell[]
}

const WIDTH = 1500
const HEIGHT = 2000
const MARGIN = 70
const TOP = 230
const ROW = 74
const LETTER = 34

const saleHeads = ['Brand', 'Open', 'Recd', 'Close', 'Sale', 'Rate', 'Amount']

/** A page of the sale register, written by hand. Its cells can be had without drawing it, and cost nothing until then. */
export function drawRegisterPage(name: string, form: PageForm = {}): RegisterPage {
  const { title = 'Sale register', heads = saleHeads, longSide = 1600 } = form
  const columns = columnsOf(heads)
  const pixels = longSide / HEIGHT
  const written = () => form.rows ?? soldOn(name)
  const cells = () =>
    written().flatMap((texts, row) =>
      texts.map((text, column) => {
        const [x, width] = columns[column]!
        const inPixels = (units: number) => Math.round(units * pixels)
        const place = {
          x: inPixels(x),
          y: inPixels(TOP + (row + 1) * ROW),
          width: inPixels(width),
          height: inPixels(ROW),
        }
        return { row, column, text, ...place }
      }),
    )
  const paint = (scale: number) => {
    const rows = written()
    const page = new Raster(WIDTH, HEIGHT, scale)
    page.write(title, { x: MARGIN, y: 110, height: 52 })
    page.write(name.slice(0, 24), { x: MARGIN, y: 180, height: 30, colour: BLUE_INK, byHand: true })
    const { marked } = form
    if (marked) page.fill(MARGIN, TOP + marked.row * ROW, WIDTH - 2 * MARGIN, ROW, marked.colour)
    const lines = Math.max(rows.length + 1, 20)
    for (let line = 0; line <= lines; line++) {
      const y = TOP + line * ROW
      page.line([MARGIN, y], [WIDTH - MARGIN, y], 2.5, [128, 146, 170])
    }
    for (const x of [...columns.map(([left]) => left), WIDTH - MARGIN]) {
      page.line([x, TOP], [x, TOP + lines * ROW], 2.5, [190, 120, 120])
    }
    const put = (text: string, column: number, row: number, byHand: boolean) => {
      const [left, width] = columns[column]!
      const height = Math.min(LETTER, (LETTER * (width - 20)) / textWidth(text, LETTER))
      const x = column === 0 ? left + 12 : left + width - 12 - textWidth(text, height)
      page.write(text, { x, y: TOP + (row + 1) * ROW - 18, height, colour: byHand ? BLUE_INK : INK, byHand })
    }
    for (const [row, texts] of [heads, ...rows].entries()) {
      for (const [column, text] of texts.entries()) put(text, column, row, row > 0)
    }
    page.photograph()
    if (form.isBlurred) page.blur(5)
    return page
  }
  const page = drawn(WIDTH, HEIGHT, longSide, paint)
  if (form.isPng) return { ...page, cells, mime: 'image/png', bytes: once(() => png(paint(pixels))) }
  if (form.isSideways) return { ...page, cells, bytes: once(() => jpeg(paint(pixels).onItsSide(), 6)) }
  return { ...page, cells }
}

/** Left edge and width of each; the first holds names and is wider. */
function columnsOf(heads: readonly string[]): (readonly [left: number, width: number])[] {
  const whole = WIDTH - 2 * MARGIN
  const first = heads.length > 1 ? whole * 0.32 : whole
  const other = (whole - first) / Math.max(1, heads.length - 1)
  return heads.map((_head, column) => (column === 0 ? [MARGIN, first] : [MARGIN + first + (column - 1) * other, other]))
}

const WRITTEN = [
  'Mayurgarh 750',
  'Mayurgarh Gold 750',
  'Mayurgarh 90',
  'Old Fort 750 ML',
  'Old Fort 180ml',
  'Silver Peacock 750ml',
  'Coral Bay 750 ML',
  'Coral Bay 180ml',
  'Bluekite 650',
  'Bluekite 330',
  'Kingbird 650 ML',
  'Kingbird 500ml',
  'Temple Bell 750 ML',
  'Hill Orchard 180ml',
  'Red Grape 750',
  'Desi 180',
]

/** The rows of the page with that name. Their figures add up. */
export function soldOn(name: string): string[][] {
  const next = chance(name)
  return WRITTEN.map((brand) => {
    const { mrp: rate = 0 } = productNamed(brand)
    const open = 12 + Math.floor(next() * 60)
    const received = next() > 0.7 ? 12 : 0
    const sold = Math.floor(next() * Math.min(24, open))
    return [brand, open, received, open + received - sold, sold, rate, sold * rate].map(String)
  })
}
