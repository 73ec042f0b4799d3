import { makeAutoObservable } from 'mobx'
import type { App } from '#core/App.ts'
import { type SalesDateFilter, UserPreferences } from '#core/preferences/UserPreferences.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { addDays, type IsoDay } from '#core/time/businessDay.ts'

const OLDEST_DAYS = 90

/** What a quick choice stands for: a range still means yesterday. `custom` is the day picked for "Custom". */
export function filterOf(label: string, today: IsoDay, custom?: IsoDay): SalesDateFilter {
  const rangeLabel = label === 'Last 7 Days' || label === 'Last Month' ? label : undefined
  return { label, rangeLabel, date: label === 'Today' ? today : (custom ?? addDays(today, -1)) }
}

/** Another day. Within a range it stays one of its days. */
export const filterOfDay = (date: IsoDay, { label, rangeLabel }: Pick<SalesDateFilter, 'label' | 'rangeLabel'>) => ({
  label: rangeLabel ? label : 'Custom',
  rangeLabel,
  date,
  stripDate: date,
})

/** Which day or range the sales screens show. */
export class DateFilterProvider {
  label = 'Yesterday'
  selectedDate!: IsoDay
  rangeLabel: string | undefined = undefined
  stripDate: IsoDay | undefined = undefined
  hasSavedFilter: boolean
  /** The day on which "Today" was today. */
  #today: IsoDay | undefined
  readonly #clock: ServerClock
  readonly #preferences: UserPreferences

  constructor(app: App) {
    this.#preferences = app.get(UserPreferences)
    this.hasSavedFilter = Boolean(this.#preferences.salesDateFilterLabel)
    this.#clock = app.get(ServerClock)
    this.renew()
    makeAutoObservable(this, {}, { autoBind: true })
  }

  /** For each page that opens with it: the app may run since yesterday, and "Today" would enter things for that day. */
  renew() {
    const today = this.#clock.today
    if (today !== this.#today) this.restore(today)
    this.#today = today
  }

  setFilter(filter: SalesDateFilter) {
    this.label = filter.label
    this.selectedDate = filter.date
    this.rangeLabel = filter.rangeLabel
    this.stripDate = filter.stripDate
    this.hasSavedFilter = true
    this.#preferences.saveSalesDateFilter(filter)
  }

  /** "Today" means this very day; a day that has become too old gives way to yesterday. */
  private restore(today: IsoDay) {
    const { salesDateFilterLabel: label, salesDateFilterDate, salesDateFilterStripDate } = this.#preferences
    const usable = (day: IsoDay | undefined) =>
      day && day >= addDays(today, -OLDEST_DAYS) && day <= today ? day : undefined
    this.label = 'Yesterday'
    this.selectedDate = addDays(today, -1)
    this.rangeLabel = undefined
    this.stripDate = undefined
    if (label === 'Today') {
      this.label = label
      this.selectedDate = today
    } else if (label === 'Last 7 Days' || label === 'Last Month') {
      this.label = label
      this.rangeLabel = this.#preferences.salesDateFilterRangeLabel ?? label
      this.stripDate = usable(salesDateFilterStripDate)
      this.selectedDate = this.stripDate ?? this.selectedDate
    } else if (label === 'Custom' && usable(salesDateFilterDate)) {
      this.label = label
      this.selectedDate = salesDateFilterDate!
    }
  }
}
