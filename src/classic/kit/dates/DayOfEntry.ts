import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { type BookingDay, FormDay } from '#core/pending/FormDay.ts'
import { DateFilterProvider, filterOf, filterOfDay, isRange } from '#core/preferences/DateFilterProvider.ts'
import type { SalesDateFilter } from '#core/preferences/UserPreferences.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { daysBetween, type IsoDay } from '#core/time/businessDay.ts'
import type { DatePreset } from './HeroDateHeader.tsx'

const NEAR = ['Today', 'Yesterday'] as const

/**
 * For which day something is entered. A page begins with the choice that was made last on any of them. It may stay open
 * for days: "Today" and "Yesterday" go on, and any other choice holds for its evening, also on the next page.
 */
export class DayOfEntry extends InApp {
  readonly #filter = this.app.get(DateFilterProvider)
  readonly #clock = this.app.get(ServerClock)
  readonly #day: FormDay

  /** `usual`: until somebody has made a choice. */
  constructor(app: App, usual: (typeof NEAR)[number]) {
    super(app)
    const { label = usual, date, stripDate } = this.#choice ?? {}
    const chosen = label === 'Custom' ? date : stripDate
    this.#day = new FormDay(app, { daysBack: label === 'Today' ? 0 : 1 })
    if (chosen) this.#day.choose(chosen)
    makeState(this)
  }

  get day(): BookingDay {
    return this.#day.day
  }

  /** After midnight the same day has another name. */
  get label(): DatePreset {
    return this.rangeLabel ?? NEAR[daysBetween(this.day, this.#clock.today)] ?? 'Custom'
  }
  get rangeLabel(): DatePreset | undefined {
    const { rangeLabel } = this.#choice ?? {}
    return isRange(rangeLabel) ? rangeLabel : undefined
  }
  get stripDate(): IsoDay | undefined {
    return this.#choice?.stripDate
  }

  /** `custom` is the day that was picked for "Custom"; without it he has changed his mind. */
  choosePreset(label: DatePreset, custom?: IsoDay) {
    if (label === 'Custom' && !custom) return
    const filter = filterOf(label, this.#clock.today, custom)
    this.#filter.setFilter(filter)
    this.#day.choose(filter.date, label === 'Today' ? 0 : 1)
  }

  chooseDay(date: IsoDay) {
    this.#filter.setFilter(filterOfDay(date, this))
    this.#day.choose(date)
  }

  /** Of a day that somebody picked for something else, long ago, nothing is left. */
  get #choice(): SalesDateFilter | undefined {
    const { shown, hasSavedFilter, isOfThisEvening } = this.#filter
    const isPicked = shown.label === 'Custom' || shown.stripDate !== undefined
    return hasSavedFilter && (!isPicked || isOfThisEvening) ? shown : undefined
  }
}
