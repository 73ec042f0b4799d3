import { makeAutoObservable } from 'mobx'
import type { App } from '../App.ts'
import { ServerClock } from '../server/ServerClock.ts'
import { addDays, businessToday, DAY_MS, daysBetween, eveningOf, type IsoDay, readIsoDay } from '../time/businessDay.ts'

declare const isFixed: unique symbol

/**
 * The day on which an entry is booked. Whatever sends one takes no other `IsoDay`: today's would be another one after
 * midnight, and the same money would lie on two days.
 */
export type BookingDay = IsoDay & { readonly [isFixed]: true }

/** The same for calls that want a time. */
export type BookingTime = Date & { readonly [isFixed]: true }

/** Of an entry that lies on the phone: its day was fixed when it was begun. */
export const readBookingDay = (value: unknown) => readIsoDay(value) as BookingDay | undefined

export interface DayRules {
  /** Where the usual day isn't today. */
  readonly daysBack?: number
  /** Of the record that it changes, or of a draft that the form itself keeps. */
  readonly kept?: IsoDay | undefined
  /** On the page before this one. It holds for its evening, and for good once something is entered. */
  readonly chosen?: IsoDay | undefined
  /** Money that is taken somewhere has the day on which it is sent, unless somebody has chosen one. */
  readonly whenSent?: boolean
}

/** What lies on the phone with an entry that was begun. */
export interface KeptDay {
  readonly begun?: Date | undefined
  readonly chosen?: IsoDay | undefined
  /** From its usual day: the next form may begin with another one. */
  readonly daysBack?: number | undefined
}

/**
 * The day of an entry: that on which it was begun, also when it is sent after midnight. What is begun before four in the
 * morning belongs to the evening before. Until then it goes on with the clock: a form may stay open for days.
 */
export class FormDay {
  private opened: () => Date
  private isBegun = false
  /** `until` its evening is over; a kept one for good. */
  private choice: { readonly day: IsoDay; readonly until?: IsoDay } | undefined
  private daysBack: number
  private readonly whenSent: boolean
  private readonly given: Pick<DayRules, 'kept' | 'chosen'>
  private readonly clock: ServerClock

  constructor(app: App, { daysBack = 0, whenSent = false, kept, chosen }: DayRules = {}) {
    this.clock = app.get(ServerClock)
    this.opened = this.clock.moment()
    this.daysBack = daysBack
    this.whenSent = whenSent
    this.given = { kept, chosen }
    this.startOver()
    makeAutoObservable<this, 'clock'>(this, { clock: false }, { autoBind: true })
  }

  get day(): BookingDay {
    const { chosen, moment } = this
    const [usual, evening] = [addDays(businessToday(moment), -this.daysBack), eveningOf(moment)]
    return (chosen ?? (usual < evening ? usual : evening)) as BookingDay
  }

  /** The hour at which the form was opened, on its day. */
  get time(): BookingTime {
    const { moment } = this
    return new Date(moment.getTime() - daysBetween(this.day, businessToday(moment)) * DAY_MS) as BookingTime
  }

  /** By somebody, or in its draft. */
  get chosen(): IsoDay | undefined {
    const { choice, isBegun } = this
    const counts = isBegun || !choice?.until || choice.until === this.clock.evening
    return counts ? choice?.day : undefined
  }

  /** The last choice, whether it still holds or not. */
  get picked(): IsoDay | undefined {
    return this.choice?.day
  }

  /** `daysBack`: the usual day from then on, where he has said "Today" or "Yesterday". */
  choose(day: IsoDay, daysBack = this.daysBack) {
    this.choice = { day, until: this.clock.evening }
    this.daysBack = daysBack
  }

  /** With the first letter. An `Entry` does it. */
  begin(): this {
    if (!this.whenSent || this.chosen) this.hold()
    return this
  }

  /** What has left keeps its day, whatever becomes of it. */
  hold() {
    if (this.isBegun) return
    if (!this.chosen) this.choice = undefined
    if (this.hasGoneOn) this.opened = this.clock.moment()
    this.isBegun = true
  }

  /** It was refused, or is being corrected, and may be sent on another day. */
  free() {
    if (this.whenSent && !this.choice) this.isBegun = false
  }

  /** All was taken out again. */
  forget() {
    this.isBegun = false
  }

  /** What was entered is thrown away, and the next entry begins as this one did. */
  startOver() {
    const { kept, chosen } = this.given
    this.isBegun = false
    this.choice = kept ? { day: kept } : chosen && { day: chosen, until: this.clock.evening }
  }

  get kept(): KeptDay {
    return { begun: this.isBegun ? this.opened() : undefined, chosen: this.chosen, daysBack: this.daysBack }
  }

  bringBack({ begun, chosen, daysBack = this.daysBack }: KeptDay) {
    this.daysBack = daysBack
    if (begun) this.opened = () => begun
    this.choice = chosen && { day: chosen, until: eveningOf(begun ?? this.clock.now()) }
    this.isBegun = begun !== undefined
  }

  private get hasGoneOn(): boolean {
    return !this.isBegun && eveningOf(this.opened()) !== this.clock.evening
  }

  private get moment(): Date {
    // Who looks at it hears of midnight, too.
    return this.hasGoneOn && this.clock.today ? this.clock.now() : this.opened()
  }
}
