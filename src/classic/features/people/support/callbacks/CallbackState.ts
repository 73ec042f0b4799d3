/*
 * Holds the form for a callback request and the list of earlier requests. The fields are edited
 * through change and choose, and Entry reads them both to keep what was typed and to build the
 * request. send checks the form, saves through the entry and then reloads the list. Times are
 * judged by ServerClock and not by the phone's own clock.
 */
import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { Entry } from '#core/pending/Entry.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { type SupportCallback, SupportCallbacks, type WantedCall } from '#data/people/support/SupportCallbacks.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { supportTexts } from '../texts/index.ts'

/** As the support reads it, and what the user does. */
export const REASONS = {
  Billing: 'billing',
  'Stock / Inventory': 'aboutStock',
  'Login / Account': 'aboutLogin',
  Sales: 'aboutSales',
  Other: 'other',
} as const

/**
 * How long a chosen time still counts after it begins: 10:00 is accepted at 10:00:59 and is over
 * from 10:01:00.
 */
const MINUTE_MS = 60_000

/** One call that the user would like to get. */
export class CallbackState extends InApp {
  reason: string = Object.keys(REASONS)[0]!
  note = ''
  mobile: string
  time: Date | undefined = undefined
  wrong = ''
  readonly recent: Load<readonly SupportCallback[]>
  readonly entry: Entry<WantedCall, number>

  constructor(app: App) {
    super(app)
    this.mobile = app.session.getUserPhone() ?? ''
    this.recent = new Load(app, (kept) => kept.get(SupportCallbacks).list())
    this.entry = new Entry(app, {
      form: 'callback',
      typed: {
        read: () => ({ reason: this.reason, note: this.note, mobile: this.mobile, time: this.time }),
        // A kept time that has passed meanwhile is dropped, which leaves the request without one.
        // When isInDoubt is set it stays as it was, even if it is over.
        bringBack: (typed, _photos, isInDoubt) => {
          const time = typed.dateTime('time')
          this.change({
            reason: typed.required('text', 'reason'),
            note: typed.required('text', 'note'),
            mobile: typed.required('text', 'mobile'),
            time: !isInDoubt && this.#isOver(time) ? undefined : time,
          })
        },
      },
      waits: true,
      day: 'none',
      request: () => ({ mobile: this.mobile.trim(), note: this.note.trim(), reason: this.reason, time: this.time }),
      ...app.get(SupportCallbacks).booking,
    })
    // The Date is observed by reference: replace it through change, because altering it in place
    // redraws nothing.
    makeState(this, { recent: false, entry: false, time: observableRef })
  }

  /**
   * Any edit also clears the last complaint, so it doesn't stand beside a field that has just been
   * corrected.
   */
  change(part: Partial<Pick<this, 'reason' | 'note' | 'mobile' | 'time'>>) {
    Object.assign(this, part)
    this.wrong = ''
  }

  /** A time that is over isn't taken: nobody could ring then. */
  choose(time: Date) {
    if (this.#isOver(time)) this.wrong = this.#t.timeIsOver
    else this.change({ time })
  }

  /** The present minute still counts. */
  #isOver = (time: Date | undefined): boolean =>
    time !== undefined && time.getTime() + MINUTE_MS <= this.app.get(ServerClock).now().getTime()

  get #t() {
    return this.app.get(Bhasha).of(supportTexts)
  }

  async send(): Promise<void> {
    const { entry, time } = this
    // Of what was sent already he may still ask what has become of it.
    if (!entry.saving.locked) {
      this.wrong = this.mobile.trim() ? '' : this.#t.mobileNeeded
      // The form may have stood open until then.
      if (!this.wrong && this.#isOver(time)) this.wrong = this.#t.timeIsOver
      if (this.wrong) return
    }
    // Only a confirmed save reloads the list, so that the new request shows up in it.
    if ((await entry.save()) === 'saved') runInAction(() => void this.recent.load())
  }
}
