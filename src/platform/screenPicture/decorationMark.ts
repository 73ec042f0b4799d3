/*
 * Works out a box for a pseudo-element from computed styles and the box of its element, has
 * `boxMark` make a mark of it, and turns that mark. An absolute one is placed by its own left and
 * top, others by the kind of container, its padding and their margins. Neighbours aren't measured:
 * the place follows from the edges or the middle of the element alone.
 */
import { boxMark } from './boxMarks.ts'
import { type Mark, moved, pixels } from './Mark.ts'

/** What a style puts before or after the content. Nobody tells where the browser has put it, so its place is worked out. */
export function decorationMark(
  element: Element,
  name: '::before' | '::after',
  outer: DOMRect,
  around: CSSStyleDeclaration,
): Mark | undefined {
  const style = getComputedStyle(element, name)
  if (style.content === 'none' || style.content === 'normal' || style.display === 'none') return undefined
  const [width, height] = [pixels(style.width), pixels(style.height)]
  let left = outer.left + pixels(around.borderLeftWidth)
  let top = outer.top + pixels(around.borderTopWidth)
  if (style.position === 'absolute') {
    // Offsets count from inside the border: an outer left of 10, a border of 1 and a `left` of 5
    // give 16.
    left += pixels(style.left)
    top += pixels(style.top)
  } else {
    const isRow = around.display.endsWith('flex') && around.flexDirection === 'row'
    const isGrid = around.display.endsWith('grid')
    const isLast = name === '::after'
    // For an element from 0 to 100 with a padding of 10, no margin and a width of 20, this is 70.
    const end = outer.left + outer.width - pixels(around.paddingRight) - pixels(style.marginRight) - width
    const foot = outer.top + outer.height - pixels(around.paddingBottom) - pixels(style.marginBottom) - height
    if (isGrid && around.justifyItems === 'center') left = outer.left + (outer.width - width) / 2
    else left = isRow && isLast ? end : left + pixels(around.paddingLeft) + pixels(style.marginLeft)
    if ((isRow || isGrid) && around.alignItems === 'center') top = outer.top + (outer.height - height) / 2
    else top = isLast && !isRow ? foot : top + pixels(around.paddingTop) + pixels(style.marginTop)
  }
  const mark = boxMark(style, { left, top, width, height })
  if (!mark) return undefined
  const [x = 0, y = 0] = style.transformOrigin.split(' ').map((part) => pixels(part))
  const [moveX = '0', moveY = '0'] = style.translate === 'none' ? [] : style.translate.split(' ')
  // A single number grows both directions: `2` gives 2 and 2, `2 3` gives 2 and 3.
  const [growX = 1, growY = growX] = style.scale === 'none' ? [] : style.scale.split(' ').map(Number)
  // The last step acts first: the origin is brought to zero, turned and grown there, then put back
  // together with the move.
  const turn = new DOMMatrix()
    .translate(left + x + pixels(moveX, width), top + y + pixels(moveY, height))
    .rotate(0, 0, style.rotate === 'none' ? 0 : Number.parseFloat(style.rotate))
    .scale(growX, growY)
    .multiply(new DOMMatrix(style.transform))
    .translate(-left - x, -top - y)
  return moved(mark, turn)
}
