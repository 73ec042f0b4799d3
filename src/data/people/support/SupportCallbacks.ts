import { InApp } from '#core/InApp.ts'
import type { JsonFields } from '#core/json/JsonFields.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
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
})

interface WantedCall {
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

  /** Newest first. */
  list = () =>
    supportCall(this.#server, { method: 'GET', path: PATH, query: { limit: '50' } }, (answer) =>
      answer.list('callbacks', readCallback, 'skip'),
    )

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
