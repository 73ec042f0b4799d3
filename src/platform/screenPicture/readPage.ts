import { boxMark, fieldMark, roundBox } from './boxMarks.ts'
import { decorationMark } from './decorationMark.ts'
import { type Area, type Mark, meets, moved, overlap, type Place, pixels } from './Mark.ts'
import { pictureMark, svgMark } from './pictureMarks.ts'
import { textMarks, writtenMark } from './textMarks.ts'

/** Whoever has a user's code or password can act in his name. The boxes that show a code's digits stand before its field. */
const SECRET = 'input:is([type="password"], [autocomplete$="-password"], [autocomplete="one-time-code"])'
/** What isn't unfolded has a place all the same, under whatever follows. */
const LEFT_OUT = `${SECRET}, details:not([open]) > :not(summary)`
/** These lie above all else, in the order of the page. */
const TOP_LAYER = ':modal, :popover-open'

export type PlacedMark = Mark & { readonly place: Place }

interface Layer {
  readonly element: Element
  readonly place: Place
  readonly height: number
}

/**
 * All that can be seen of the page, the lowest first, each where the browser has put it. It copies looks and lays nothing
 * out: what it doesn't know is missing, and all else keeps its place. Whoever asks may rest between any two steps.
 */
export function* readPage(): Generator<PlacedMark | undefined> {
  const view = wholeWindow()
  const place: Place = { view, frames: [], opacity: 1, turn: undefined }
  const layers = [document.body, ...document.querySelectorAll(TOP_LAYER)]
  // What lies below an open page would cost more than all that is seen.
  const lowest = layers.findLastIndex((layer) => layer.matches('body, [data-covers]'))
  for (const layer of layers.slice(lowest)) {
    const colour = getComputedStyle(layer, layer === document.body ? null : '::backdrop').backgroundColor
    yield {
      place,
      paint: (brush) => {
        brush.fillStyle = colour
        brush.fillRect(0, 0, view.width, view.height)
      },
    }
    yield* readElement(layer, place, undefined)
  }
}

/** What is positioned lies above its neighbours: it waits in `above`, if there is one, until they were read. */
function* readElement(element: Element, parent: Place, above: Layer[] | undefined): Generator<PlacedMark | undefined> {
  yield undefined
  if (element.matches(LEFT_OUT) || element.nextElementSibling?.matches(SECRET)) return
  const style = getComputedStyle(element)
  const outer = style.position === 'fixed' ? { ...parent, view: wholeWindow(), frames: [] } : parent
  const rect = element.getBoundingClientRect()
  // A long list is passed by its rows alone.
  if (rect.width && rect.height && !meets(rect, outer.view)) return
  if (style.display === 'none' || style.contentVisibility === 'hidden') return
  const isLayer = style.position !== 'static' || style.zIndex !== 'auto'
  const height = Number(style.zIndex) || 0
  if (above && isLayer && height >= 0) return void above.push({ element, place: outer, height })

  const turn = turnOf(style, outer.turn)
  const place: Place = { ...outer, turn, opacity: outer.opacity * Number(style.opacity) }
  const isSeen = style.visibility === 'visible'
  const box = turn ? unturned(rect, style) : rect
  const put = (mark: Mark | undefined) => mark && { ...(turn ? moved(mark, around(rect, turn)) : mark), place }
  if (element instanceof SVGElement) return void (isSeen && (yield put(svgMark(element, box))))
  if (isSeen) yield put(boxMark(style, box))

  const inner = style.overflow === 'visible' ? place : within(place, rect, style)
  const putInside = (mark: Mark | undefined) => mark && { ...mark, place: inner }
  if (element instanceof HTMLInputElement || element instanceof HTMLTextAreaElement) {
    if (!isSeen) return
    yield put(fieldMark(element, box, style))
    yield putInside(writtenMark(element, rect, style))
    return
  }
  if (isSeen) yield put(pictureMark(element, box, style))

  const layers = above && !isLayer ? above : []
  yield putInside(decorationMark(element, '::before', rect, style))
  for (const child of element.childNodes) {
    if (child instanceof Element) {
      if (!child.matches(TOP_LAYER)) yield* readElement(child, inner, layers)
    } else if (isSeen && child instanceof Text) {
      for (const mark of textMarks(child, style)) yield putInside(mark)
    }
  }
  yield putInside(decorationMark(element, '::after', rect, style))
  if (layers === above) return
  for (const layer of layers.sort((a, b) => a.height - b.height))
    yield* readElement(layer.element, layer.place, undefined)
}

const wholeWindow = (): Area => ({ left: 0, top: 0, width: innerWidth, height: innerHeight })

function within(place: Place, rect: DOMRect, style: CSSStyleDeclaration): Place {
  const view = overlap(place.view, rect)
  return Number.parseFloat(style.borderTopLeftRadius)
    ? { ...place, view, frames: [...place.frames, roundBox(rect, style)] }
    : { ...place, view }
}

function turnOf({ rotate, transform }: CSSStyleDeclaration, outer: DOMMatrix | undefined) {
  if (rotate === 'none' && transform === 'none') return outer
  const own = new DOMMatrix(transform).rotate(0, 0, rotate === 'none' ? 0 : Number.parseFloat(rotate))
  // Where it was moved to, and how large it became, is in its box already.
  if (Math.abs(own.b) < 0.01 && own.a > 0) return outer
  return outer ? outer.multiply(own) : own
}

/** The box of what is turned is that around its corners. */
function unturned(rect: DOMRect, style: CSSStyleDeclaration): Area {
  const [width, height] = [pixels(style.width) || rect.width, pixels(style.height) || rect.height]
  return { left: rect.left + (rect.width - width) / 2, top: rect.top + (rect.height - height) / 2, width, height }
}

const around = ({ left, top, width, height }: Area, turn: DOMMatrix) =>
  new DOMMatrix()
    .translate(left + width / 2, top + height / 2)
    .multiply(turn)
    .translate(-left - width / 2, -top - height / 2)
