/*
 * Writes text of mixed scripts into boxes of a PDFKit document. For write, fit finds a size and
 * the lines, and line then draws these run by run, each in the typeface of its script. Typeface
 * and size are state of the shared document, so take sets them right before anything is measured
 * or drawn. Typefaces other than Helvetica are asked for by the name of their script and must be
 * registered beforehand.
 */
import type { PDFDocument } from 'pdfkit'
import { type Script, scriptRuns } from './scriptRuns.ts'

/** How far the letters of a typeface reach above and below their line, as a share of its size. */
const REACH: Readonly<Record<Script, readonly [above: number, below: number]>> = {
  latin: [0.72, 0.21],
  devanagari: [0.9, 0.41],
  kannada: [0.81, 0.54],
  telugu: [0.87, 0.49],
}
/**
 * Shrinking stops here, and lines beyond the allowed number are dropped.
 */
const SMALLEST = 4

export interface Box {
  readonly x: number
  readonly y: number
  readonly width: number
  readonly height: number
}

export interface Writing {
  readonly size: number
  readonly isBold?: boolean
  readonly colour?: string
  readonly align?: 'start' | 'center' | 'end'
  /** So many lines, unless given one. */
  readonly lines?: number
}

/** Writes texts of any script into boxes. What doesn't fit gets smaller, and never leaves its box. */
export class Pen {
  private readonly paper: PDFDocument

  constructor(paper: PDFDocument) {
    this.paper = paper
  }

  write(text: string, box: Box, { size, isBold, colour = '#000', align = 'start', lines: most = 1 }: Writing): void {
    if (!text.trim()) return
    const fitting = this.fit(text, box, { size, isBold, lines: most })
    const [above, below] = reachOf(text)
    // The lines are centred as one block. Latin at size 10 is 9.3 high, so in a box of 20 it
    // starts 5.35 down, with its baseline 7.2 below that.
    const lineHeight = (above + below) * fitting.size
    const top = box.y + (box.height - lineHeight * fitting.lines.length) / 2
    this.paper.fillColor(colour)
    for (const [at, line] of fitting.lines.entries()) {
      const free = box.width - this.widthOf(line, fitting.size, isBold)
      const x = box.x + (align === 'start' ? 0 : align === 'end' ? free : free / 2)
      this.line(line, x, top + at * lineHeight + above * fitting.size, fitting.size, isBold)
    }
  }

  widthOf(text: string, size: number, isBold?: boolean): number {
    return scriptRuns(text).reduce((sum, run) => sum + this.take(run.script, size, isBold).widthOfString(run.text), 0)
  }

  /** All of it stands on one line, whatever the heights of its typefaces. */
  line(text: string, x: number, y: number, size: number, isBold?: boolean): void {
    let at = x
    for (const run of scriptRuns(text)) {
      const paper = this.take(run.script, size, isBold)
      // With the alphabetic baseline, y means the same for each typeface, so runs stand level.
      // Without lineBreak: false PDFKit would wrap the text itself.
      paper.text(run.text, at, y, { lineBreak: false, baseline: 'alphabetic' })
      at += paper.widthOfString(run.text)
    }
  }

  private fit(text: string, box: Box, { size, isBold, lines: most = 1 }: Writing) {
    const [above, below] = reachOf(text)
    // Goes down by half a point and wraps anew each time, as smaller letters may need fewer lines.
    // One Latin line of size 10 in a box 8 high ends at 8.5, which takes 7.9.
    for (let smaller = size; ; smaller -= 0.5) {
      const lines = most === 1 ? [text] : this.wrap(text, box.width, smaller, isBold)
      const isHigh = lines.length > most || lines.length * (above + below) * smaller > box.height
      const isWide = lines.some((line) => this.widthOf(line, smaller, isBold) > box.width)
      if (smaller <= SMALLEST || !(isHigh || isWide)) return { size: smaller, lines: lines.slice(0, most) }
    }
  }

  private wrap(text: string, width: number, size: number, isBold?: boolean): string[] {
    const lines: string[] = []
    for (const word of text.trim().split(/\s+/)) {
      const longer = lines.length ? `${lines.at(-1)} ${word}` : word
      // A word wider than the box gets a line of its own; fit then finds it too wide and tries a
      // smaller size.
      if (lines.length && this.widthOf(longer, size, isBold) <= width) lines[lines.length - 1] = longer
      else lines.push(word)
    }
    return lines
  }

  private take(script: Script, size: number, isBold = false): PDFDocument {
    // Bold exists for Latin alone; the other scripts have one typeface each.
    const name = script === 'latin' ? (isBold ? 'Helvetica-Bold' : 'Helvetica') : script
    return this.paper.font(name).fontSize(size)
  }
}

function reachOf(text: string): readonly [number, number] {
  const reaches = scriptRuns(text).map(({ script }) => REACH[script])
  // The two maxima are taken apart: Latin with Kannada gives 0.81 above and 0.54 below. Without
  // any run they would be −Infinity, so write turns blank text away first.
  return [Math.max(...reaches.map(([above]) => above)), Math.max(...reaches.map(([, below]) => below))]
}
