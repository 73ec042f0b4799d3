/** Newer builds of the app. The phone fetches them by itself; they wait until they are let in. */
export interface Updates {
  /** Observable: a newer app is whole on this phone. */
  readonly waiting: boolean
  /** Puts the app on a phone that hasn't got it, so that it opens without a network. Takes the line for a while. */
  keepApp(): void
  /** Asks the server now. Ends when the answer is known, not when the newer app has been fetched. */
  look(): Promise<void>
  /** The newer app takes over and this window starts again with it. Without one nothing happens. */
  takeOver(): void
  /**
   * For a window that lacks a file of its own: when the server has another build, it may have none of this one's any
   * more, and the window starts again.
   */
  leaveOldBuild(): Promise<void>
  /** Until the answer is called, this window doesn't start again, whatever else wants it. Then it does what it has missed. */
  hold(): () => void
}
