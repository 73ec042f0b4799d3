import type { Point, Size } from '../photoPlace.ts'
import type { PenText } from './penMarks.ts'

export const LINE_HEIGHT = 1.2
/** Of the photo's width. */
const WIDEST = 0.9

export const penFont = (size: number): string => `700 ${size}px BvChatSans, NotoSansIndic, system-ui, sans-serif`

/** Breaks a text into lines once, so that it looks the same on the screen and in the finished photo. */
export function writeText(
  written: Pick<PenText, 'text' | 'colour' | 'fontSize'> & { readonly position: Point },
  photo: Size,
  old?: PenText,
): PenText {
  const context = new OffscreenCanvas(1, 1).getContext('2d')!
  context.font = penFont(written.fontSize)
  const measure = (text: string) => context.measureText(text).width
  const lines = breakLines(written.text, measure, photo.width * WIDEST)
  const size = { width: Math.max(...lines.map(measure)), height: lines.length * written.fontSize * LINE_HEIGHT }
  return { ...written, tool: 'text', lines, size, scale: old?.scale ?? 1, turn: old?.turn ?? 0 }
}

export function breakLines(text: string, measure: (text: string) => number, most: number): string[] {
  return text.split('\n').flatMap((paragraph) => {
    const lines: string[] = []
    let line = ''
    const words = paragraph.split(/(?<=\s)/)
    // A word that fits on no line is broken between its letters.
    for (const piece of words.flatMap((word) => (measure(word.trimEnd()) > most ? lettersOf(word) : [word]))) {
      if (line && measure((line + piece).trimEnd()) > most) {
        lines.push(line.trimEnd())
        line = ''
      }
      line += piece
    }
    return [...lines, line.trimEnd()]
  })
}

const lettersOf = (word: string) => Array.from(new Intl.Segmenter().segment(word), ({ segment }) => segment)
