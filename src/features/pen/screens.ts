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
}

/** Draws and writes on a photo. undefined: he left without a drawing. */
export const penScreen = defineScreen<PenInput, PenResult>(() => import(`./PenScreen.tsx`))
