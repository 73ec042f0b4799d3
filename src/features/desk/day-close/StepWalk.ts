/**
 * Takes one step after the other, for as long as each answers that the next may follow at once. Keep it beside the state of
 * its page: a view may be made anew, and would take a step a second time.
 */
export class StepWalk {
  #isOnItsWay = false
  #hasBegun = false
  readonly #step: () => Promise<boolean>

  constructor(step: () => Promise<boolean>) {
    this.#step = step
  }

  /** For a page that leads on as soon as it is open. */
  begin() {
    if (this.#hasBegun) return
    this.#hasBegun = true
    void this.goOn()
  }

  async goOn(): Promise<void> {
    if (this.#isOnItsWay) return
    this.#isOnItsWay = true
    try {
      while (await this.#step());
    } finally {
      this.#isOnItsWay = false
    }
  }
}
