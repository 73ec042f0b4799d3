/*
 * Turns the box of an element into a Mark. boxMark paints plain boxes straight onto the canvas and
 * leaves richer ones to stamp, which writes a small SVG for the browser to draw first; fieldMark
 * uses stamp for ticks. Styles are read while the mark is made, so painting needs only the values
 * kept by then.
 */
import { type Area, type Mark, pixels } from './Mark.ts'

/**
 * boxMark takes the border widths apart in this order when it paints.
 */
const SIDES = ['Top', 'Right', 'Bottom', 'Left'] as const
/** Room for the shadow around a box. */
const MARGIN = 24
const LOOKS =
  'background border-top border-right border-bottom border-left border-radius box-shadow box-sizing clip-path mask outline outline-offset'

export function roundBox({ left, top, width, height }: Area, style: CSSStyleDeclaration): Path2D {
  const corners = [
    style.borderTopLeftRadius,
    style.borderTopRightRadius,
    style.borderBottomRightRadius,
    style.borderBottomLeftRadius,
  ]
  const path = new Path2D()
  // A corner in per cent is measured on the shorter side: 50% of a box of 40 × 20 gives 10.
  path.roundRect(
    left,
    top,
    width,
    height,
    corners.map((corner) => pixels(corner, Math.min(width, height))),
  )
  return path
}

/** A box in one colour with its borders. One that has more than that is drawn by the browser. */
export function boxMark(style: CSSStyleDeclaration, box: Area): Mark | undefined {
  if (!box.width || !box.height) return undefined
  const borders = SIDES.map((side) => ({
    width: style[`border${side}Style`] === 'none' ? 0 : pixels(style[`border${side}Width`]),
    colour: style[`border${side}Color`],
  }))
  const [first] = borders
  const isEven = borders.every(({ width, colour }) => width === first?.width && colour === first.colour)
  const hasBorder = borders.some(({ width }) => width > 0)
  const isRound = Number.parseFloat(style.borderTopLeftRadius) > 0
  // Uneven borders on a round box go to the browser as well, since the four straight bars painted
  // below can't follow a curve.
  const isPlain =
    style.backgroundImage === 'none' &&
    style.boxShadow === 'none' &&
    style.maskImage === 'none' &&
    style.clipPath === 'none' &&
    style.outlineStyle === 'none' &&
    (isEven || !isRound)
  if (!isPlain) return stamp(`<div style="${looksOf(style, LOOKS)}"></div>`, box)

  const { backgroundColor } = style
  // Browsers write a fully transparent background in this way when they compute a style.
  const isFilled = backgroundColor !== 'rgba(0, 0, 0, 0)'
  if (!isFilled && !hasBorder) return undefined
  const path = roundBox(box, style)
  return {
    paint: (brush) => {
      brush.fillStyle = backgroundColor
      if (isFilled) brush.fill(path)
      if (!hasBorder) return
      // Nothing here takes the clip off again: it holds for whatever is painted next, until the
      // brush is restored.
      brush.clip(path)
      if (isEven && first) {
        // Half of it lies outside, and is cut.
        brush.lineWidth = first.width * 2
        brush.strokeStyle = first.colour
        brush.stroke(path)
      } else {
        const { left, top, width, height } = box
        const [upper, right, lower, start] = borders.map((border) => border.width) as [number, number, number, number]
        // In a box 100 wide, a right border of 3 starts at left + 97. Where bars meet in a corner,
        // the later one covers the earlier.
        const sides = [
          [left, top, width, upper],
          [left + width - right, top, right, height],
          [left, top + height - lower, width, lower],
          [left, top, start, height],
        ] as const
        for (const [index, side] of sides.entries()) {
          brush.fillStyle = borders[index]?.colour ?? ''
          brush.fillRect(...side)
        }
      }
    },
  }
}

/** The browser's own little boxes to tick. */
export function fieldMark(
  field: HTMLInputElement | HTMLTextAreaElement,
  box: Area,
  style: CSSStyleDeclaration,
): Mark | undefined {
  // With `appearance: none` the browser draws no tick box of its own, so there is nothing to copy.
  if ((field.type !== 'checkbox' && field.type !== 'radio') || style.appearance === 'none') return undefined
  // The markup is read as XML inside the SVG, where an attribute must have a value, even an empty
  // one.
  const state = `${(field as HTMLInputElement).checked ? 'checked=""' : ''} ${field.disabled ? 'disabled=""' : ''}`
  return stamp(`<input type="${field.type}" ${state} style="margin: 0; accent-color: ${style.accentColor}"/>`, box)
}

/** These looks, by their names in CSS, for an element that stands alone. */
export const looksOf = (style: CSSStyleDeclaration, names: string): string =>
  names
    .split(' ')
    .map((name) => `${name}:${style.getPropertyValue(name).replaceAll('"', "'")}`)
    .join(';')

/** A piece of the page without words, which the browser draws by itself. */
function stamp(html: string, { left, top, width, height }: Area): Mark {
  // A box of 100 × 40 gets a drawing of 148 × 88 and lies 24 from its edges; paint starts 24
  // further left and up, so the box lands on its own place.
  const size = `width="${width + 2 * MARGIN}" height="${height + 2 * MARGIN}"`
  const place = `position: absolute; left: ${MARGIN}px; top: ${MARGIN}px; width: ${width}px; height: ${height}px;`
  // Relies on the one `style="` that both callers write. looksOf turns double quotes into single
  // ones, so no value ends the attribute early. Without the namespace the SVG wouldn't treat the
  // piece as HTML.
  const piece = html.replace('style="', `xmlns="http://www.w3.org/1999/xhtml" style="${place}`)
  return {
    svg: `<svg xmlns="http://www.w3.org/2000/svg" ${size}><foreignObject ${size}>${piece}</foreignObject></svg>`,
    // Paints nothing when the browser couldn't draw the SVG.
    paint: (brush, drawing) =>
      drawing && brush.drawImage(drawing, left - MARGIN, top - MARGIN, width + 2 * MARGIN, height + 2 * MARGIN),
  }
}
