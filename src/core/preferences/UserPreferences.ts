/*
 * Keeps a few choices as strings in the platform's preferences and turns them back into typed
 * values. The getters ask the store each time and hold no copy. Days are written as local
 * midnights by `saveSalesDateFilter` and become days again in `readDay`. Writes go through
 * `write`, where undefined deletes the key.
 */
import { InApp } from '../InApp.ts'
import { AppLogger } from '../logging/AppLogger.ts'
import { type IsoDay, phoneToday } from '../time/businessDay.ts'
import { readDateTime } from '../time/readTime.ts'
import { localMidnight } from '../time/wireTime.ts'

/**
 * Choices are found again by these exact keys, so a renamed key loses what a phone has stored
 * under the old one.
 */
const FILTER_LABEL = 'sales_date_filter_label'
const FILTER_DATE = 'sales_date_filter_date'
const FILTER_RANGE_LABEL = 'sales_date_filter_range_label'
const FILTER_STRIP_DATE = 'sales_date_filter_strip_date'
const THEME = 'theme'
const ANALYTICS = 'enable_analytics'

export interface SalesDateFilter {
  readonly label: string
  readonly date: IsoDay
  readonly rangeLabel?: string | undefined
  /** The day picked on the date strip inside a range. */
  readonly stripDate?: IsoDay | undefined
}

/** The small choices of this phone, by name. A refused write is logged and answered with false. */
export class UserPreferences extends InApp {
  private readonly store = this.app.platform.preferences

  get salesDateFilterLabel() {
    return this.store.getString(FILTER_LABEL)
  }
  get salesDateFilterRangeLabel() {
    return this.store.getString(FILTER_RANGE_LABEL)
  }
  get salesDateFilterDate() {
    return this.readDay(FILTER_DATE)
  }
  get salesDateFilterStripDate() {
    return this.readDay(FILTER_STRIP_DATE)
  }
  /**
   * All four keys are written each time, so a day chosen after a range also deletes the range's
   * label and strip day.
   */
  saveSalesDateFilter({ label, date, rangeLabel, stripDate }: SalesDateFilter) {
    this.write(FILTER_LABEL, label)
    this.write(FILTER_DATE, localMidnight(date))
    this.write(FILTER_RANGE_LABEL, rangeLabel)
    this.write(FILTER_STRIP_DATE, stripDate && localMidnight(stripDate))
  }

  get themeKey() {
    return this.store.getString(THEME, 'warm_white')
  }
  saveThemeKey(key: string) {
    return this.write(THEME, key)
  }

  /** On until somebody switches it off. */
  get analyticsEnabled() {
    // A missing value counts as on, and so does any text other than 'false'.
    return this.store.getString(ANALYTICS) !== 'false'
  }

  private readDay(key: string): IsoDay | undefined {
    const time = readDateTime(this.store.getString(key, ''))
    // A time that can't be read stays undefined instead of becoming a day.
    return time && phoneToday(time)
  }

  private write(key: string, value: string | undefined): boolean {
    const done = value === undefined ? this.store.remove(key) : this.store.setString(key, value)
    if (!done) AppLogger.error(`Failed to ${value === undefined ? 'remove key' : 'save string'}: ${key}`)
    return done
  }
}
