/*
 * Finds where the lines of a text lie and paints the words there. For text nodes, a range is
 * searched for the end of each line and then measured; for fields, the lines are laid out anew
 * from the style. Colours and fonts are read into a pen beforehand, while measuring with the brush
 * waits until `paint`.
 */
import { type Mark, pixels } from './Mark.ts'

const WITHOUT_WORDS = new Set(['checkbox', 'radio', 'range', 'file', 'color'])

/** The words of one text, line by line. */
export function* textMarks(text: Text, style: CSSStyleDeclaration): Generator<Mark> {
  if (!text.data.trim()) return
  const pen = penOf(style)
  const isUpper = style.textTransform === 'uppercase'
  const isStruck = style.textDecorationLine.includes('line-through')
  const range = document.createRange()
  for (let start = 0; start < text.length; ) {
    // This also leaves the range set to exactly this line, which the measuring below relies on.
    const end = endOfLine(range, text, start)
    const { left, top, width, height } = range.getBoundingClientRect()
    const words = text.data.slice(start, end).replace(/\s/g, ' ')
    const line = isUpper ? words.toUpperCase() : words
    // Blanks that the browser has collapsed take no room and give no mark.
    if (width) {
      yield {
        paint: (brush) => {
          pen(brush)
          // Text is painted from its baseline, so the ascent is added to the top of the line.
          const { fontBoundingBoxAscent } = brush.measureText(line)
          brush.fillText(line, left, top + fontBoundingBoxAscent, width + 1)
          if (isStruck) brush.fillRect(left, top + height / 2, width, 1)
        },
      }
    }
    start = end
  }
}

/** A range knows where its lines lie, not where they break. */
function endOfLine(range: Range, text: Text, start: number) {
  range.setStart(text, start)
  const isOneLine = (end: number) => {
    range.setEnd(text, end)
    const [first, ...others] = range.getClientRects()
    // Pieces of one line may differ a little in height. After a first piece at 100 with a height
    // of 20, one at 104 is on the same line, one at 120 on the next.
    return !first || others.every(({ top }) => top < first.top + first.height / 2)
  }
  if (isOneLine(text.length)) return text.length
  // `fits` stays on the line and `tooFar` beyond it. With 10 characters and a break after 6, the
  // middles 5, 7 and 6 are tried, and 6 is the answer. Starting at one character guarantees that
  // the caller moves on.
  let [fits, tooFar] = [start + 1, text.length]
  while (tooFar - fits > 1) {
    const middle = (fits + tooFar) >> 1
    if (isOneLine(middle)) fits = middle
    else tooFar = middle
  }
  range.setEnd(text, fits)
  return fits
}

/** What was typed into a field, or what it asks for. */
export function writtenMark(
  field: HTMLInputElement | HTMLTextAreaElement,
  rect: DOMRect,
  style: CSSStyleDeclaration,
): Mark | undefined {
  const words = field.value || field.placeholder
  if (!words || WITHOUT_WORDS.has(field.type)) return undefined
  const pen = penOf(field.value ? style : getComputedStyle(field, '::placeholder'))
  const left = rect.left + pixels(style.borderLeftWidth) + pixels(style.paddingLeft)
  const width = rect.right - pixels(style.borderRightWidth) - pixels(style.paddingRight) - left
  // Without a line height in pixels, a font of 16 gives 19.2.
  const height = pixels(style.lineHeight) || pixels(style.fontSize) * 1.2
  const isLong = field instanceof HTMLTextAreaElement
  const top = isLong
    ? rect.top + pixels(style.borderTopWidth) + pixels(style.paddingTop)
    : rect.top + (rect.height - height) / 2
  const { scrollLeft, scrollTop } = field
  const share = { center: 0.5, right: 1, end: 1 }[style.textAlign] ?? 0
  return {
    paint: (brush) => {
      pen(brush)
      brush.textBaseline = 'middle'
      for (const [index, line] of (isLong ? wrapped(brush, words, width) : [words]).entries()) {
        // A line of 120 in a width of 200 starts at 40 when centred. One that is too long starts
        // at 0.
        const start = Math.max(0, width - brush.measureText(line).width) * share
        brush.fillText(line, left + start - scrollLeft, top + (index + 0.5) * height - scrollTop)
      }
    },
  }
}

function wrapped(brush: OffscreenCanvasRenderingContext2D, words: string, width: number) {
  const lines: string[] = []
  for (const paragraph of words.split('\n')) {
    let line = ''
    // Each word keeps the blank after it, so that joining them restores the text.
    for (const word of paragraph.split(/(?<= )/)) {
      // The first word is taken even if it is too wide, or an empty line would come before it.
      if (line && brush.measureText(line + word.trimEnd()).width > width) {
        lines.push(line)
        line = ''
      }
      line += word
    }
    // An empty paragraph gives an empty line, which keeps its height.
    lines.push(line)
  }
  return lines
}

function penOf(style: CSSStyleDeclaration) {
  const { color, letterSpacing } = style
  const font = `${style.fontStyle} ${style.fontWeight} ${style.fontSize} ${style.fontFamily}`
  return (brush: OffscreenCanvasRenderingContext2D) => {
    brush.font = font
    brush.fillStyle = color
    brush.letterSpacing = letterSpacing === 'normal' ? '0px' : letterSpacing
  }
}
