/*
 * Asks the support for a call and finds out whether such a request has arrived. The server's
 * answer gives a callback no id here, so `booking` counts the ones like it before sending and
 * compares that with a later count. `create` sends the wish and `list` fetches the callbacks,
 * which `#countLike` filters. Both go through `supportCall` and read each callback with
 * `readCallback`.
 */
import { InApp } from '#core/InApp.ts'
import type { JsonFields } from '#core/json/JsonFields.ts'
import type { Booking } from '#core/pending/Booking.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { tenIndianDigits } from '#core/phone/indianMobile.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { withRequestId } from '#core/server/withRequestId.ts'
import { utcInstant } from '#core/time/wireTime.ts'
import { supportCall } from './supportCall.ts'

export type SupportCallback = ReturnType<typeof readCallback>

const readCallback = (callback: JsonFields) => ({
  reason: callback.anyText('reason') ?? 'Callback',
  status: callback.anyText('status') ?? 'new',
  /** Some servers keep it to themselves. */
  note: callback.anyText('note'),
  mobile: callback.anyText('user_mobile'),
  time: callback.anyDateTime('preferred_time'),
})

export interface WantedCall {
  readonly mobile: string
  readonly reason: string
  readonly note: string
  /** As soon as possible without one. */
  readonly time: Date | undefined
}

const PATH = '/api/support/callbacks'

/** Asks the support to ring. */
export class SupportCallbacks extends InApp {
  readonly #server = this.app.get(ServerTransport)
  readonly #session = this.app.session

  /** Nothing names one that was asked for. There is one more like it, or it hasn't arrived. */
  readonly booking: Booking<WantedCall, number> = {
    before: (call) => this.#countLike(call),
    look: async (call, { before = 0 }) => {
      const count = await this.#countLike(call)
      // Without a list nothing can be said, which is undefined and not false. With 2 like it
      // before, 3 mean that it has arrived, and 2 that it hasn't.
      return count === undefined ? undefined : count > before
    },
    send: (call, id) => this.create(call, id),
    // Builds the wish again from its kept JSON; only the time may be missing.
    read: (json) => ({
      mobile: json.required('text', 'mobile'),
      reason: json.required('text', 'reason'),
      note: json.required('text', 'note'),
      time: json.dateTime('time'),
    }),
  }

  async #countLike(wanted: WantedCall) {
    const { reason, ...own } = wanted
    const digits = (mobile: string) => tenIndianDigits(mobile) ?? mobile
    // A field that the server leaves out takes the wanted value and so counts as equal. The reason
    // has no such default here and must match exactly.
    const isLike = ({ note = own.note, mobile = own.mobile, time = own.time, ...one }: SupportCallback) =>
      one.reason === reason &&
      note === own.note &&
      digits(mobile) === digits(own.mobile) &&
      time?.getTime() === own.time?.getTime()
    // Stays undefined when no list came, so that a failed request isn't taken for a count of 0.
    return (await this.list()).data?.filter(isLike).length
  }

  /** Newest first. */
  list = () =>
    supportCall(this.#server, { method: 'GET', path: PATH, query: { limit: '50' } }, (answer) =>
      answer.list('callbacks', readCallback, 'skip'),
    )

  /**
   * Without a time the field is left out altogether. The name comes from the session, and is empty
   * if that has none.
   */
  create({ mobile, reason, note, time }: WantedCall, id: EntryId) {
    const json = {
      reason,
      note,
      user_mobile: mobile,
      user_name: this.#session.getUserName() ?? '',
      ...(time && { preferred_time: utcInstant(time) }),
    }
    return supportCall(this.#server, { method: 'POST', path: PATH, json: withRequestId(json, id) }, (answer) =>
      answer.object('callback', readCallback, 'skip'),
    )
  }
}
