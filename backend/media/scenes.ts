/*
 * Draws the demo's made-up photos: filled-in slips, shop fronts and portraits. Each drawing gives
 * its size and a painting function to drawn, which hands that function the scale for a new Raster.
 * Shapes are laid down from back to front, and photograph comes last, once everything is on the
 * picture. Both slips share one form layout, while shops and portraits take colours from names.
 */
import { chance } from '../demo.ts'
import { drawn, type Picture } from './Picture.ts'
import { BLUE_INK, type Colour, Raster } from './Raster.ts'

interface Slip {
  readonly title: string
  readonly lines: readonly (readonly [label: string, written: string])[]
  readonly longSide?: number
}

/** A printed form, filled in by hand with blue ink, on a table. */
function drawSlip({ title, lines, longSide = 1600 }: Slip): Picture {
  // The form grows by 110 for each line. Six lines give 1080, so the paper ends at 1020 and the
  // last line, at 900, still lies on it.
  const height = 420 + lines.length * 110
  return drawn(1200, height, longSide, (scale) => {
    const photo = new Raster(1200, height, scale, [126, 96, 70])
    photo.fill(70, 60, 1060, height - 120, [226, 222, 210])
    photo.write(title, { x: 130, y: 190, height: 56 })
    photo.line([130, 230], [1070, 230], 4, [60, 60, 66])
    lines.forEach(([label, written], line) => {
      const y = 350 + line * 110
      photo.write(label, { x: 130, y, height: 30 })
      photo.write(written, { x: 520, y, height: 44, colour: BLUE_INK, byHand: true })
      photo.line([510, y + 16], [1070, y + 16], 2, [150, 150, 150])
    })
    photo.photograph()
    return photo
  })
}

/**
 * The notes are fixed and make 84 x 500 + 15 x 200 = 45000, whatever amount is passed. Without a
 * longSide the key is left out, so that the form's default of 1600 holds.
 */
export const drawBankSlip = (amount: string, longSide?: number): Picture =>
  drawSlip({
    title: 'Cash deposit',
    lines: [
      ['Account', '50200041881'],
      ['Name', 'Sri Balaji Wines'],
      ['Amount', amount],
      ['Notes 500', '84'],
      ['Notes 200', '15'],
      ['Ref no', 'SB 771204'],
    ],
    ...(longSide && { longSide }),
  })

/**
 * The fixed total agrees with the lines: 91200 + 46500 + 37440 = 175140. Change one and the other
 * has to follow.
 */
export const drawSupplierSlip = (invoice: string): Picture =>
  drawSlip({
    title: 'Deccan Beverages',
    lines: [
      ['Invoice', invoice],
      ['Mayurgarh 750', '10 x 9120'],
      ['Bluekite 650', '25 x 1860'],
      ['Old Fort 180', '6 x 6240'],
      ['Total', '175140'],
    ],
  })

const colourOf = (name: string): Colour => {
  const next = chance(name)
  return [60 + next() * 140, 60 + next() * 140, 60 + next() * 140]
}

/** A shop front with its name over the door. */
export const drawShop = (name: string): Picture =>
  drawn(1200, 900, 1200, (scale) => {
    const photo = new Raster(1200, 900, scale, [188, 214, 232])
    photo.fill(0, 760, 1200, 140, [128, 122, 116])
    photo.fill(120, 180, 960, 600, [222, 206, 178])
    photo.fill(120, 180, 960, 130, colourOf(name))
    photo.write(name.slice(0, 22), { x: 160, y: 268, height: 50, colour: [255, 255, 255] })
    photo.fill(180, 370, 500, 330, [70, 62, 58])
    for (let bottle = 0; bottle < 24; bottle++) {
      // Two rows of twelve. Bottle 13 stands at x 240 and y 630, and its foot at 700 meets the
      // lower edge of the window.
      const [x, y] = [200 + (bottle % 12) * 40, 470 + Math.floor(bottle / 12) * 160]
      photo.fill(x, y, 22, 70, colourOf(`${name} ${bottle}`))
      photo.fill(x + 7, y - 26, 8, 26, [210, 200, 170])
    }
    photo.fill(760, 370, 240, 410, [92, 66, 48])
    photo.photograph(3)
    return photo
  })

/** Somebody's head and shoulders. */
export const drawPerson = (name: string): Picture =>
  drawn(600, 600, 600, (scale) => {
    const photo = new Raster(600, 600, scale, colourOf(name))
    const dot = (x: number, y: number, size: number, colour: Colour) => photo.line([x, y], [x, y], size, colour)
    // The centre lies 40 below the picture's lower edge, so just the upper part of the shirt can
    // be seen.
    dot(300, 640, 420, colourOf(`${name} shirt`))
    dot(300, 240, 232, [40, 30, 28])
    dot(300, 268, 204, [176, 126, 92])
    for (const x of [262, 338]) dot(x, 262, 18, [30, 24, 22])
    photo.line([270, 322], [330, 322], 8, [120, 60, 56])
    photo.photograph(2)
    return photo
  })
