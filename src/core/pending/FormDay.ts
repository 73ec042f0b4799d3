import { makeAutoObservable } from 'mobx'
import { DAY_MS } from '#core/time/businessDay.ts'
import type { App } from '../App.ts'
import { ServerClock } from '../server/ServerClock.ts'
import { addDays, businessToday, daysBetween, eveningOf, type IsoDay, readIsoDay } from '../time/businessDay.ts'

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

interface Rules {
  /** Where the usual day isn't today. */
  readonly daysBack?: number
  /** The day of its draft, or of the record that it changes. */
  readonly kept?: IsoDay | undefined
}

/**
 * The day of an entry, from the moment at which its form is opened: also after midnight, when it is sent. What is begun
 * before four in the morning belongs to the evening before.
 */
export class FormDay {
  /** By somebody, or in its draft. */
  chosen: IsoDay | undefined
  readonly #opened: () => Date
  readonly #daysBack: number

  constructor(app: App, { daysBack = 0, kept }: Rules = {}) {
    this.#opened = app.get(ServerClock).moment()
    this.#daysBack = daysBack
    this.chosen = kept
    makeAutoObservable(this, {}, { autoBind: true })
  }

  get day(): BookingDay {
    const opened = this.#opened()
    const [usual, evening] = [addDays(businessToday(opened), -this.#daysBack), eveningOf(opened)]
    return (this.chosen ?? (usual < evening ? usual : evening)) as BookingDay
  }

  /** The hour at which the form was opened, on its day. */
  get time(): BookingTime {
    const opened = this.#opened()
    return new Date(opened.getTime() - daysBetween(this.day, businessToday(opened)) * DAY_MS) as BookingTime
  }

  choose(day: IsoDay) {
    this.chosen = day
  }
}
