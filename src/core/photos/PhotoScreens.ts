/** `refused`: the phone lets us have no camera, and the user knows. undefined: he changed his mind. */
export type TakenPhoto = Blob | 'refused' | undefined

/** In pixels. */
interface Crop {
  readonly title?: string
  readonly longSide?: number
  readonly maxWidth?: number
}

/** Screens for those who work with photos below the views. The app's start fills them in. */
export class PhotoScreens {
  take: () => Promise<TakenPhoto> = missing
  /** `title`: a paper's unless given. undefined: he went back. */
  crop: (photo: Blob, options: Crop) => Promise<Blob | undefined> = missing
  /** From the pictures that the phone has. */
  choose: () => Promise<Blob | undefined> = missing
  /** The phone is full, and a photo has just been taken. Answers whether to try once more. */
  noRoom: () => Promise<boolean> = async () => false
}

const missing = (): Promise<never> => Promise.reject(new Error('No screen for photos has been set up'))
