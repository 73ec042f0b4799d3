import type { Clock } from '#platform/clock/Clock.ts'
import type { Lifecycle } from '#platform/lifecycle/Lifecycle.ts'

/**
 * How long it is since it was made, whoever sets the phone's clock. Some phones let the browser's own timer stand still
 * while they sleep: what was missed out of sight is taken from the clock.
 */
export class Stopwatch {
  readonly #ticks: () => number
  readonly #clock: Clock
  readonly #start: number
  #missed = 0
  #hidden: { readonly ticks: number; readonly time: number } | undefined
  readonly end: () => void

  constructor({ clock, lifecycle }: { clock: Clock; lifecycle: Lifecycle }, ticks = () => performance.now()) {
    this.#ticks = ticks
    this.#clock = clock
    this.#start = ticks()
    this.end = lifecycle.onChange((state) => (state === 'hidden' ? this.leave() : this.comeBack()))
  }

  get ms(): number {
    return this.#ticks() - this.#start + this.#missed
  }

  private leave() {
    this.#hidden ??= { ticks: this.#ticks(), time: this.#clock.now().getTime() }
  }

  private comeBack() {
    if (!this.#hidden) return
    const { ticks, time } = this.#hidden
    this.#missed += Math.max(0, this.#clock.now().getTime() - time - (this.#ticks() - ticks))
    this.#hidden = undefined
  }
}
