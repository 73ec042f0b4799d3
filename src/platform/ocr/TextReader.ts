export interface Point {
  readonly x: number
  readonly y: number
}

/** Clockwise from the upper left, along the text. */
export type Corners = readonly [Point, Point, Point, Point]

export interface ReadWord {
  readonly text: string
  readonly corners: Corners
}

/** Ends at a wide gap: two fields in one row are two lines. */
export interface ReadLine extends ReadWord {
  readonly words: readonly ReadWord[]
}

/** In reading order. Corners are in pixels of the photo that was given. */
export interface ReadText {
  readonly text: string
  readonly width: number
  readonly height: number
  readonly lines: readonly ReadLine[]
}

/** Reads printed Latin text on the phone itself. */
export interface TextReader {
  /** Ends when the engine is there; it is some megabytes. Rejects when it can't be had. */
  load(): Promise<void>
  /** One photo at a time. Rejects when it takes longer, or can't be done: an empty text is an answer. */
  readText(photo: Blob, longestMs: number): Promise<ReadText>
}
