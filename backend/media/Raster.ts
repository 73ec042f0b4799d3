/*
 * Draws into a plain array of RGB bytes: rectangles, soft lines, and text that is itself made of
 * such lines. Coordinates and sizes come in scene units and are multiplied by the scale just
 * before pixels are touched. Later drawing covers earlier drawing, and photograph and blur change
 * what is already there, so they belong after the last stroke.
 */
import { chance } from '../demo.ts'
import { letters } from './letters.ts'

export type Colour = readonly [red: number, green: number, blue: number]
type Point = readonly [x: number, y: number]

interface Written {
  readonly x: number
  /** Where the letters stand. */
  readonly y: number
  readonly height: number
  readonly colour?: Colour
  /** Unsteady as by hand, in the same way for the same text. */
  readonly byHand?: boolean
}

export const INK: Colour = [38, 40, 48]
export const BLUE_INK: Colour = [28, 52, 168]

/** A picture in memory. Everything is drawn in units of its own, so that the same scene comes out at any size. */
export class Raster {
  readonly width: number
  readonly height: number
  /** Red, green and blue of each pixel. */
  data: Uint8ClampedArray
  private readonly scale: number

  constructor(width: number, height: number, scale: number, colour: Colour = [244, 240, 228]) {
    this.width = Math.round(width * scale)
    this.height = Math.round(height * scale)
    this.scale = scale
    this.data = new Uint8ClampedArray(this.width * this.height * 3)
    this.fill(0, 0, width, height, colour)
  }

  fill(x: number, y: number, width: number, height: number, [red, green, blue]: Colour): void {
    // Rounds to whole pixels and keeps them inside the picture; otherwise a rectangle over the
    // right edge would run on into the next row.
    const at = (units: number, most: number) => Math.min(most, Math.max(0, Math.round(units * this.scale)))
    const [left, right] = [at(x, this.width), at(x + width, this.width)]
    const [top, bottom] = [at(y, this.height), at(y + height, this.height)]
    const start = (row: number) => (row * this.width + left) * 3
    const length = (right - left) * 3
    for (let pixel = start(top); pixel < start(top) + length; pixel += 3) {
      this.data[pixel] = red
      this.data[pixel + 1] = green
      this.data[pixel + 2] = blue
    }
    // The first row is painted pixel by pixel and then copied to the rows below it.
    for (let row = top + 1; row < bottom; row++) this.data.copyWithin(start(row), start(top), start(top) + length)
  }

  /** With soft edges and round ends; a line to its own beginning is a dot. */
  line([fromX, fromY]: Point, [toX, toY]: Point, thickness: number, colour: Colour): void {
    const { scale, width, height, data } = this
    const [ax, ay, bx, by] = [fromX * scale, fromY * scale, toX * scale, toY * scale]
    // Half a pixel is the least, so that thin lines don't vanish at a small scale: 2.5 units at
    // 0.16 would have a radius of 0.2.
    const radius = Math.max(0.5, (thickness * scale) / 2)
    // A dot has no length, and 0 / 0 would give NaN; with 1 the nearest point is simply the dot
    // itself.
    const long = (bx - ax) ** 2 + (by - ay) ** 2 || 1
    const from = (a: number, b: number) => Math.max(0, Math.floor(Math.min(a, b) - radius - 1))
    const to = (a: number, b: number, most: number) => Math.min(most - 1, Math.ceil(Math.max(a, b) + radius + 1))
    for (let y = from(ay, by); y <= to(ay, by, height); y++) {
      for (let x = from(ax, bx); x <= to(ax, bx, width); x++) {
        // Where the nearest point of the line lies, from 0 at its beginning to 1 at its end.
        // Holding it within these two is what makes the ends round.
        const along = Math.min(1, Math.max(0, ((x - ax) * (bx - ax) + (y - ay) * (by - ay)) / long))
        const distance = Math.hypot(x - ax - along * (bx - ax), y - ay - along * (by - ay))
        // The edge fades over one pixel: with a radius of 2 the cover is 1 at distance 1.5, a half
        // at 2 and nothing at 2.5.
        const cover = Math.min(1, radius + 0.5 - distance)
        if (cover <= 0) continue
        const at = (y * width + x) * 3
        for (let channel = 0; channel < 3; channel++) {
          data[at + channel]! += (colour[channel]! - data[at + channel]!) * cover
        }
      }
    }
  }

  write(text: string, { x, y, height, colour = INK, byHand = false }: Written): void {
    const next = chance(text)
    const unsteady = byHand ? height * 0.035 : 0
    // A point is two digits: quarters of the letter's width, then sixths of its height from the
    // top. At height 100, "46" lies 55 to the right and on the base line. By hand, the upper
    // points also lean to the right.
    const place = ([across = '', down = '']: string, left: number): Point => [
      left +
        (Number(across) / 4) * height * 0.55 +
        (byHand ? (6 - Number(down)) * height * 0.02 : 0) +
        (next() - 0.5) * unsteady,
      y - height + (Number(down) / 6) * height + (next() - 0.5) * unsteady,
    ]
    let left = x
    for (const letter of text.toUpperCase()) {
      // A character without strokes draws nothing but still takes its place, as a space does.
      for (const line of letters[letter]?.split('|') ?? []) {
        const points = line.split(' ').map((point) => place(point, left))
        for (let at = 1; at < points.length; at++) this.line(points[at - 1]!, points[at]!, height * 0.1, colour)
      }
      left += advance(height)
    }
  }

  /** As a camera sees paper: darker towards a corner, and no two pixels quite alike. */
  photograph(grain = 5): void {
    const { width, height, data } = this
    let state = 1
    for (let y = 0, at = 0; y < height; y++) {
      for (let x = 0; x < width; x++, at += 3) {
        // The mask keeps the state from going negative, which would push the remainder below out
        // of its range. The start is fixed, so the same picture gets the same grain.
        state = (Math.imul(state, 1103515245) + 12345) & 0x7fffffff
        const light = 1 - 0.16 * (x / width) * (y / height)
        const speck = ((state >> 16) % (2 * grain + 1)) - grain
        for (let channel = at; channel < at + 3; channel++) data[channel] = data[channel]! * light + speck
      }
    }
  }

  /** As a camera stores it that was held upright: on its left side, to be turned a quarter to the right. */
  onItsSide(): Pick<Raster, 'width' | 'height' | 'data'> {
    const { width, height } = this
    const data = new Uint8ClampedArray(this.data.length)
    for (let y = 0; y < height; y++) {
      for (let x = 0; x < width; x++) {
        // A column becomes a row, the rightmost one first: the upper right corner lands in the
        // upper left.
        const [from, to] = [(y * width + x) * 3, ((width - 1 - x) * height + y) * 3]
        for (let channel = 0; channel < 3; channel++) data[to + channel] = this.data[from + channel]!
      }
    }
    return { width: height, height: width, data }
  }

  /** As a hand that wasn't still. */
  blur(units: number): void {
    const radius = Math.max(1, Math.round(units * this.scale))
    const { width, height } = this
    for (let times = 0; times < 2; times++) {
      // Along the rows first, then along the columns: the same averaging with the two steps
      // exchanged. Doing both twice gives a softer fall than one plain average.
      this.average(width, height, 3, width * 3, radius)
      this.average(height, width, width * 3, 3, radius)
    }
  }

  /**
   * Replaces each value by the mean of its neighbours up to the radius on both sides; beyond an
   * end the last pixel counts again. The results go to a new array because the sum still needs the
   * old values.
   */
  private average(count: number, lines: number, step: number, nextLine: number, radius: number): void {
    const averaged = new Uint8ClampedArray(this.data.length)
    const within = (index: number) => Math.min(count - 1, Math.max(0, index)) * step
    for (let line = 0; line < lines; line++) {
      for (let channel = 0; channel < 3; channel++) {
        const start = line * nextLine + channel
        let sum = 0
        for (let index = -radius; index <= radius; index++) sum += this.data[start + within(index)]!
        for (let index = 0; index < count; index++) {
          averaged[start + index * step] = sum / (2 * radius + 1)
          // Moves the window on by one, so that the work per pixel doesn't grow with the radius.
          sum += this.data[start + within(index + radius + 1)]! - this.data[start + within(index - radius)]!
        }
      }
    }
    this.data = averaged
  }
}

/** From one letter to the next. */
const advance = (height: number) => height * 0.78

/**
 * Grows in proportion to the height, so a text can be made to fit by scaling its height. The gap
 * after the last letter is included.
 */
export const textWidth = (text: string, height: number): number => text.length * advance(height)
