/** What the app shows, as its user sees it. The keyboard, the browser's own windows and other apps aren't in it. */
export interface ScreenPicture {
  watch(): Promise<WatchedScreen>
}

export interface WatchedScreen {
  /** A finger is on it, or something still runs under it: drawing would hold that up. */
  isTouched(): boolean
  /** Whether it may look otherwise than in the last picture. */
  hasChanged(): boolean
  /** A PNG, at this share of its size. undefined: a finger came meanwhile. Rejects when it can't be drawn. */
  draw(scale: number): Promise<Uint8Array<ArrayBuffer> | undefined>
  end(): void
}
