import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { keepTyped } from '#core/drafts/keepTyped.ts'
import { Work } from '#core/drafts/Work.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { ComparedSave } from '#core/pending/ComparedSave.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { type SupportCallback, SupportCallbacks } from '#data/people/support/SupportCallbacks.ts'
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

const MINUTE_MS = 60_000

/** One call that the user would like to get. */
export class CallbackState extends InApp {
  reason: string = Object.keys(REASONS)[0]!
  note = ''
  mobile: string
  time: Date | undefined = undefined
  wrong = ''
  readonly recent: Load<readonly SupportCallback[]>
  readonly sending: ComparedSave<number>
  readonly work: Work
  readonly #calls = this.app.get(SupportCallbacks)

  constructor(app: App) {
    super(app)
    this.mobile = app.session.getUserPhone() ?? ''
    this.recent = new Load(app, (kept) => kept.get(SupportCallbacks).list())
    this.sending = new ComparedSave(app)
    this.work = new Work(() => ({ reason: this.reason, note: this.note, mobile: this.mobile, time: this.time }))
    makeState(this, { recent: false, sending: false, time: observableRef })
  }

  /** Begins with what was typed when the app ended, or when he went back. The answer ends it, and keeps the rest. */
  start(): () => void {
    return keepTyped(this.app, {
      form: 'callback',
      sure: this.sending,
      work: this.work,
      bringBack: (typed) => {
        const time = typed.dateTime('time')
        this.change({
          reason: typed.required('text', 'reason'),
          note: typed.required('text', 'note'),
          mobile: typed.required('text', 'mobile'),
          time: this.#isOver(time) ? undefined : time,
        })
      },
    })
  }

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
    const call = { mobile: this.mobile.trim(), note: this.note.trim(), reason: this.reason, time: this.time }
    this.wrong = call.mobile ? '' : this.#t.mobileNeeded
    // The form may have stood open until then. Of what was sent already, one may still ask what has become of it.
    if (!this.wrong && !this.sending.saving.locked && this.#isOver(call.time)) this.wrong = this.#t.timeIsOver
    if (this.wrong) return
    const isSame = ({ reason, note = call.note }: SupportCallback) => reason === call.reason && note === call.note
    const end = await this.sending.save({
      see: async () => {
        const { data } = await this.#calls.list()
        return data?.filter(isSame).length
      },
      send: (id) => this.#calls.create(call, id),
      isDone: (now, before) => now > before,
    })
    if (end === 'saved') runInAction(() => void this.recent.load())
  }
}
