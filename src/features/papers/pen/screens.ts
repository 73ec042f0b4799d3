import { defineScreen } from '#kit/stack/defineScreen.ts'

export interface PenResult {
  /** The photo with what was drawn on it, a JPEG. */
  readonly photo: Blob
  readonly caption: string
}

export interface PenInput {
  readonly load: () => Promise<Blob>
  /** With words to send along; without, the drawing is only finished. */
  readonly captionOn?: boolean
  /** Puts the drawing where it can't be lost. When it rejects, the pen stays open with all marks. */
  readonly save?: (drawing: PenResult) => Promise<unknown>
}

/** Draws and writes on a photo. undefined: he left without a drawing. */
export const penScreen = defineScreen<PenInput, PenResult>(() => import(`./PenScreen.tsx`))
