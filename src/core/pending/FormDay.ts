import { makeAutoObservable } from 'mobx'
import type { App } from '../App.ts'
import { ServerClock } from '../server/ServerClock.ts'
import type { IsoDay } from '../time/businessDay.ts'

/** The day of an entry: the one that somebody has chosen, else today, also in a form that stays open over midnight. */
export class FormDay {
  /** Brought back with a draft, it was chosen, or may have been sent. */
  chosen: IsoDay | undefined = undefined
  #sent: IsoDay | undefined
  readonly #clock: ServerClock
  readonly #isLocked: () => boolean

  /** `isLocked`: whether the entry may have arrived. */
  constructor(app: App, isLocked: () => boolean) {
    this.#clock = app.get(ServerClock)
    this.#isLocked = isLocked
    makeAutoObservable(this)
  }

  /** What may have arrived stays of the day of its first try. */
  get day(): IsoDay {
    return (this.#isLocked() && this.#sent) || this.chosen || this.#clock.today
  }

  /** Call it right before each try. */
  send() {
    this.#sent = this.day
  }

  /** What a draft keeps. */
  get kept(): IsoDay | undefined {
    return this.#isLocked() ? this.day : this.chosen
  }
}
