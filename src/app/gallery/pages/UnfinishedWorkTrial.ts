import { makeAutoObservable, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { DelayedSave } from '#core/drafts/DelayedSave.ts'
import { DraftBox, wholeHoursSince } from '#core/drafts/DraftBox.ts'
import { followJob } from '#core/jobs/followJob.ts'
import { RememberedJob } from '#core/jobs/RememberedJob.ts'
import { submitPhotoJob } from '#core/jobs/submitPhotoJob.ts'
import { uploadIdFor } from '#core/jobs/uploadId.ts'
import { unlessLostFromSixthPoll } from '#core/jobs/whenMissed.ts'
import { PendingWrites } from '#core/pending/PendingWrites.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import type { AuthService } from '#core/session/AuthService.ts'

const JOBS = '/api/sales/smart-sale/jobs'
const PAYMENTS = '/api/finance/vendors/transactions'
const VENDOR = 'trial-vendor'
const DRAFT = 'trial'

interface Draft {
  text: string
  savedAt: Date
}
interface Payment {
  id: string
  amount: number
}

/** A job, a draft and a payment that outlive the page, without the features that will have them. */
export class UnfinishedWorkTrial {
  job = ''
  text = ''
  drafts: readonly string[] = []
  payment = ''
  readonly #app: App
  readonly #session: AuthService
  readonly #remembered: RememberedJob
  readonly #box: DraftBox<Draft>
  readonly #saving: DelayedSave
  readonly #payments: PendingWrites<string, Payment>

  constructor(app: App) {
    this.#app = app
    this.#session = app.session
    const { clock, lifecycle } = app.platform
    this.#remembered = new RememberedJob(app, 'ai_sales_active_job_id')
    this.#box = new DraftBox(app, 'smart_sale_drafts', {
      read: (json) => ({ text: json.required('text', 'text'), savedAt: json.required('dateTime', 'savedAt') }),
      expired: ({ savedAt }, now) => wholeHoursSince(savedAt, now) >= 25,
    })
    this.#saving = new DelayedSave(500, () =>
      this.#box.save(this.own(DRAFT), { text: this.text, savedAt: clock.now() }),
    )
    this.#saving.saveOnLeaving(lifecycle)
    this.#payments = new PendingWrites(app, {
      keyOf: (vendor) => `v2.supplier_payment_attempt.v1|${this.#session.owner}|${vendor}`,
      read: (json) => ({ id: json.required('text', 'id'), amount: json.required('number', 'amount') }),
    })
    makeAutoObservable(this, {}, { autoBind: true })
  }

  async open(): Promise<void> {
    const kept = await this.#box.get(this.own(DRAFT))
    const drafts = await this.#box.withPrefix(this.own(''))
    runInAction(() => {
      this.text = kept?.text ?? ''
      this.drafts = drafts.map(({ text }) => text)
    })
    await this.showPayment()
    const id = this.#remembered.read()
    if (id) await this.follow(id)
  }

  async send(): Promise<void> {
    const pages = [1, 2, 3].map((page) => new TextEncoder().encode(`page ${page}`))
    const answer = await submitPhotoJob(this.#app.get(ServerTransport), {
      path: JOBS,
      fields: [['upload_id', await uploadIdFor(pages, 'trial', 'beer')]],
      files: pages.map((data, at) => ({ field: 'images', name: `image_${at + 1}.jpg`, data: new Blob([data]) })),
      onProgress: (_step, _of, text) => this.showJob(text),
    })
    if (!answer.data) return this.showJob(answer.message ?? '')
    this.#remembered.keep(answer.data)
    await this.follow(answer.data)
  }

  write(text: string): void {
    this.text = text
    this.#saving.soon()
  }

  async pay(): Promise<void> {
    const waiting = await this.#payments.read(VENDOR)
    if (waiting === 'blocked') return this.showPayment()
    const attempt = waiting === 'none' ? { id: crypto.randomUUID(), amount: 2500 } : waiting.found
    if (waiting === 'none' && (await this.#payments.begin(VENDOR, attempt)) !== 'started') return this.showPayment()
    const isSameSession = this.#session.sameAsNow()
    await this.#payments.exclusive(VENDOR, async (held) => {
      if (!(await held.isCurrent(attempt))) return
      const body = { client_request_id: attempt.id, vendor_id: VENDOR, amount: attempt.amount, payment_method: 'Cash' }
      const answer = await this.#app.get(ApiClient).post(PAYMENTS, { body, read: (json) => json })
      if (answer.isSuccess && isSameSession()) await held.clear(attempt.id)
    })
    await this.showPayment()
  }

  private async follow(id: string): Promise<void> {
    const server = this.#app.get(ApiClient)
    const isSameSession = this.#session.sameAsNow()
    const end = await followJob(
      () => server.get(apiPath`/api/sales/smart-sale/jobs/${id}`, { read: (json) => json as { status: string } }),
      {
        maxPolls: 120,
        whenMissed: unlessLostFromSixthPoll,
        stopped: () => !isSameSession(),
        onStatus: ({ status }) => this.showJob(status),
      },
    )
    if (end.end !== 'stillRunning' && end.end !== 'stopped') this.#remembered.forget()
    this.showJob(end.end)
  }

  private own = (key: string) => `${this.#session.getUserId()}:${key}`

  private showJob(text: string): void {
    this.job = text
  }

  private async showPayment(): Promise<void> {
    const waiting = await this.#payments.read(VENDOR)
    runInAction(() => {
      this.payment = typeof waiting === 'string' ? waiting : `waiting ${waiting.found.id}`
    })
  }
}
