import { observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { type SalesDateFilter, UserPreferences } from '#core/preferences/UserPreferences.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { addDays, type IsoDay } from '#core/time/businessDay.ts'

const OLDEST_DAYS = 90
/** The evening on which the choice was made. */
const CHOSEN_ON = 'entry_day_picked_on'

export type SalesRange = 'Last 7 Days' | 'Last Month'
export const isRange = (label: string | undefined): label is SalesRange =>
  label === 'Last 7 Days' || label === 'Last Month'

/** What a quick choice stands for: a range still means yesterday. `custom` is the day picked for "Custom". */
export const filterOf = (label: string, today: IsoDay, custom?: IsoDay): SalesDateFilter => ({
  label,
  rangeLabel: isRange(label) ? label : undefined,
  date: label === 'Today' ? today : (custom ?? addDays(today, -1)),
})

/** Another day. Within a range it stays one of its days. */
export const filterOfDay = (date: IsoDay, { label, rangeLabel }: Pick<SalesDateFilter, 'label' | 'rangeLabel'>) => ({
  label: rangeLabel ? label : 'Custom',
  rangeLabel,
  date,
  stripDate: date,
})

/** Which day or range the sales screens show. At midnight "Today" and "Yesterday" become other days. */
export class DateFilterProvider extends InApp {
  private chosen: Partial<SalesDateFilter>
  private chosenOn = this.app.platform.preferences.getString(CHOSEN_ON)
  readonly #clock = this.app.get(ServerClock)
  readonly #preferences = this.app.get(UserPreferences)

  constructor(app: App) {
    super(app)
    const { salesDateFilterLabel: label, salesDateFilterRangeLabel: rangeLabel } = this.#preferences
    const { salesDateFilterDate: date, salesDateFilterStripDate: stripDate } = this.#preferences
    this.chosen = { label, rangeLabel, date, stripDate } as Partial<SalesDateFilter>
    makeState<this, 'chosen'>(this, { chosen: observableRef })
  }

  /** A day that has become too old gives way to yesterday. */
  get shown(): SalesDateFilter {
    const { today } = this.#clock
    const { label = '', rangeLabel = label, date, stripDate } = this.chosen
    const usable = (day: IsoDay | undefined) =>
      day && day >= addDays(today, -OLDEST_DAYS) && day <= today ? day : undefined
    if (label === 'Custom' && usable(date)) return { label, date: date!, stripDate }
    if (!isRange(label)) return filterOf(label === 'Today' ? label : 'Yesterday', today)
    return { ...filterOf(label, today, usable(stripDate)), rangeLabel, stripDate: usable(stripDate) }
  }

  get label(): string {
    return this.shown.label
  }
  get selectedDate(): IsoDay {
    return this.shown.date
  }
  get rangeLabel(): string | undefined {
    return this.shown.rangeLabel
  }
  get stripDate(): IsoDay | undefined {
    return this.shown.stripDate
  }
  get hasSavedFilter(): boolean {
    return Boolean(this.chosen.label)
  }

  /** On whichever page. What somebody looked at last week says nothing of what he enters now. */
  get isOfThisEvening(): boolean {
    return this.chosenOn === this.#clock.evening
  }

  setFilter(filter: SalesDateFilter) {
    this.chosen = filter
    this.chosenOn = this.#clock.evening
    this.app.platform.preferences.setString(CHOSEN_ON, this.chosenOn)
    this.#preferences.saveSalesDateFilter(filter)
  }
}
