interface Change {
  /** undefined: it is deleted. */
  readonly text: string | undefined
}

/**
 * What isn't on the disk yet, because it is being written, or because the disk refuses it: mostly it is full. Whoever
 * reads a draft finds this first, as long as the app runs.
 */
export class Unwritten {
  readonly #changes = new Map<string, Change>()

  async until(box: string, key: string, text: string | undefined, written: Promise<void>): Promise<void> {
    const change = { text }
    const place = placeOf(box, key)
    this.#changes.set(place, change)
    await written
    // A later one may still be on its way.
    if (this.#changes.get(place) === change) this.#changes.delete(place)
  }

  of(box: string, prefix: string): [key: string, text: string | undefined][] {
    const start = placeOf(box, prefix)
    return [...this.#changes].flatMap(([place, { text }]) =>
      place.startsWith(start) ? [[place.slice(placeOf(box, '').length), text]] : [],
    )
  }
}

const placeOf = (box: string, key: string) => `${box}\n${key}`
