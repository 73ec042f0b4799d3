import type { Size } from '#core/photos/photoPlace.ts'

/** A place on a page that leads to another one, in the page's own units. They grow upwards: `top` is the smaller one. */
export interface PdfLink {
  readonly rect: { readonly left: number; readonly top: number; readonly right: number; readonly bottom: number }
  /** From 1. */
  readonly targetPage: number
}

export interface PdfPageLinks {
  readonly pageSize: Size
  readonly links: readonly PdfLink[]
}

const OBJECT_HEAD = /(?:^|[\r\n\s])(\d+)\s+0\s+obj\b/g
const REFERENCE = /(\d+)\s+0\s+R/g
const NUMBER = /-?\d+(?:\.\d+)?/g
const A4: Size = { width: 595, height: 842 }
const DEEPEST = 8
/** A fingertip isn't as exact as a mouse. */
const MARGIN = 4

/**
 * The links from page to page, by the page on which they stand. It reads the file's plain text only: what is compressed
 * has no links here, and neither has a file that isn't as it should be.
 */
export function pdfPageLinks(bytes: Uint8Array): ReadonlyMap<number, PdfPageLinks> {
  const text = new TextDecoder('latin1').decode(bytes)
  const root = text.includes('/Link') && /\/Type\s*\/Catalog\b[\s\S]*?\/Pages\s+(\d+)\s+0\s+R/.exec(text)?.[1]
  if (!root) return new Map()
  const bodyOf = bodiesOf(text)
  const pages = pagesBelow(Number(root), bodyOf)
  const numbers = new Map(pages.map(({ object }, index) => [object, index + 1]))
  const found = new Map<number, PdfPageLinks>()
  for (const [index, { object, size }] of pages.entries()) {
    const annotations = /\/Annots\s*\[([^\]]*)\]/.exec(bodyOf(object) ?? '')?.[1] ?? ''
    const links = referencesIn(annotations).flatMap((annotation) => linkIn(bodyOf(annotation) ?? '', numbers))
    if (links.length > 0) found.set(index + 1, { pageSize: size, links })
  }
  return found
}

/** The target of the link under a tap, in a box that shows the whole page in its middle. */
export function linkAt({ pageSize, links }: PdfPageLinks, box: Size, x: number, y: number): number | undefined {
  const scale = Math.min(box.height / pageSize.height, box.width / pageSize.width)
  if (!(scale > 0) || !Number.isFinite(scale)) return undefined
  const across = (x - (box.width - pageSize.width * scale) / 2) / scale
  const up = pageSize.height - (y - (box.height - pageSize.height * scale) / 2) / scale
  let nearest: { readonly away: number; readonly page: number } | undefined
  for (const { rect, targetPage } of links) {
    const { left, top, right, bottom } = rect
    const isWithin = across >= left - MARGIN && across < right + MARGIN && up >= top - MARGIN && up < bottom + MARGIN
    const away = Math.abs((left + right) / 2 - across) + Math.abs((top + bottom) / 2 - up)
    if (isWithin && (!nearest || away < nearest.away)) nearest = { away, page: targetPage }
  }
  return nearest?.page
}

type BodyOf = (object: number) => string | undefined

/** Where an object is written twice, the later one holds. */
function bodiesOf(text: string): BodyOf {
  const starts = new Map<number, number>()
  for (const head of text.matchAll(OBJECT_HEAD)) starts.set(Number(head[1]), head.index + head[0].length)
  return (object) => {
    const start = starts.get(object)
    const end = start === undefined ? -1 : text.indexOf('endobj', start)
    return end < 0 ? undefined : text.slice(start, end).split('stream', 1)[0]
  }
}

interface Page {
  readonly object: number
  readonly size: Size
}

function pagesBelow(object: number, bodyOf: BodyOf, inherited = A4, depth = 0): Page[] {
  const body = bodyOf(object)
  if (!body || depth > DEEPEST) return []
  const size = mediaSize(body) ?? inherited
  if (/\/Type\s*\/Pages\b/.test(body)) {
    const children = /\/Kids\s*\[([^\]]*)\]/.exec(body)?.[1] ?? ''
    return referencesIn(children).flatMap((child) => pagesBelow(child, bodyOf, size, depth + 1))
  }
  return /\/Type\s*\/Page\b/.test(body) ? [{ object, size }] : []
}

function mediaSize(body: string): Size | undefined {
  const box = numbersIn(/\/MediaBox\s*\[([^\]]*)\]/.exec(body)?.[1])
  return box && { width: Math.abs(box[2] - box[0]), height: Math.abs(box[3] - box[1]) }
}

function linkIn(body: string, pages: ReadonlyMap<number, number>): PdfLink[] {
  const target = /\/Dest\s*\[\s*(\d+)\s+0\s+R/.exec(body) ?? /\/D\s*\[\s*(\d+)\s+0\s+R/.exec(body)
  const targetPage = pages.get(Number(target?.[1]))
  const corners = numbersIn(/\/Rect\s*\[([^\]]*)\]/.exec(body)?.[1])
  if (!/\/Subtype\s*\/Link\b/.test(body) || !targetPage || !corners) return []
  const [x0, y0, x1, y1] = corners
  const rect = { left: Math.min(x0, x1), top: Math.min(y0, y1), right: Math.max(x0, x1), bottom: Math.max(y0, y1) }
  return [{ rect, targetPage }]
}

const referencesIn = (text: string) => Array.from(text.matchAll(REFERENCE), ([, object]) => Number(object))

function numbersIn(text = ''): [number, number, number, number] | undefined {
  const numbers = (text.match(NUMBER) ?? []).map(Number)
  return numbers.length === 4 ? (numbers as [number, number, number, number]) : undefined
}
