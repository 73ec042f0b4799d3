import { observableRef } from 'mobx'
import { makeState } from '#core/makeState.ts'
import type { Clock } from '#platform/clock/Clock.ts'

/** In fractions of what is seen: 0, 0 is the upper left corner, 1, 1 the lower right one. */
export interface ScreenPoint {
  readonly x: number
  readonly y: number
}

const SHOWN_MS = 3000

/** Where the agent points, for some seconds. */
export class SupportPointerController {
  at: ScreenPoint | undefined = undefined
  readonly #clock: Clock
  #cancel = () => {}

  constructor(clock: Clock) {
    this.#clock = clock
    makeState(this, { at: observableRef })
  }

  show(at: ScreenPoint) {
    this.#cancel()
    this.at = at
    this.#cancel = this.#clock.after(SHOWN_MS, this.clear)
  }

  clear() {
    this.#cancel()
    this.at = undefined
  }
}
