import { fitChat } from './chatSteps.ts'
import { type Cut, Drawn, encode } from './Drawn.ts'

export const PAPER_LONG_SIDE = 3000
const PAPER_STEPS = [
  { side: 3000, quality: 85 },
  { side: 3000, quality: 78 },
  { side: 2400, quality: 80 },
]

/** What the worker does with a photo. `undefined` from each of them: it is no photo that this phone can read. */
export const photoJobs = {
  fitChat: (photo: Blob, limit: number) => Drawn.with(photo, (drawn) => fitChat(drawn, limit)),

  /** As a JPEG of at most 3000 pixels. */
  preparePaper: (photo: Blob) =>
    Drawn.with(photo, (drawn) => encode(drawn.at(drawn.withLongSide(Math.min(drawn.longSide, PAPER_LONG_SIDE))), 85)),

  fitPaper: (photo: Blob, limit: number) =>
    Drawn.with(photo, async (drawn) => {
      for (const { side, quality } of PAPER_STEPS) {
        const made = await encode(drawn.at(drawn.withLongSide(Math.min(drawn.longSide, side))), quality)
        if (made.size <= limit) return made
      }
      return fitChat(drawn, limit)
    }),

  /** Turned and cut out of the whole photo, at most as long as asked. */
  cut: (photo: Blob, { quality, ...cut }: Cut & { readonly quality: number }) =>
    Drawn.with(photo, (drawn) => encode(drawn.cut(cut), quality)),
}
export type PhotoJobs = typeof photoJobs
