/*
 * Keeps a photo job and a text draft so that both can be taken up again when the page opens. send
 * uploads the pages, remembers the id of the job and follows it; open restores the draft and
 * follows a remembered id by the same path. write changes the text at once and leaves the saving
 * to a delay. Stored drafts are keyed by user.
 */
import { runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { DelayedSave } from '#core/drafts/DelayedSave.ts'
import { DraftBox, wholeHoursSince } from '#core/drafts/DraftBox.ts'
import { InApp } from '#core/InApp.ts'
import { followJob } from '#core/jobs/followJob.ts'
import { RememberedJob } from '#core/jobs/RememberedJob.ts'
import { submitPhotoJob } from '#core/jobs/submitPhotoJob.ts'
import { uploadIdFor } from '#core/jobs/uploadId.ts'
import { unlessLostFromSixthPoll } from '#core/jobs/whenMissed.ts'
import { makeState } from '#core/makeState.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'

const JOBS = '/api/sales/smart-sale/jobs'
const DRAFT = 'trial'

interface Draft {
  text: string
  savedAt: Date
}

/** A job and a draft that outlive the page, without the features that will have them. */
export class UnfinishedWorkTrial extends InApp {
  job = ''
  text = ''
  drafts: readonly string[] = []
  /**
   * Field initialisers run right after super(app), so this.app can be used here, before the rest
   * of the constructor.
   */
  readonly #session = this.app.session
  readonly #remembered: RememberedJob
  readonly #box: DraftBox<Draft>
  readonly #saving: DelayedSave

  constructor(app: App) {
    super(app)
    const { clock, lifecycle } = app.platform
    this.#remembered = new RememberedJob(app, 'trial_job')
    this.#box = new DraftBox(app, 'trial_drafts', {
      read: (json) => ({ text: json.required('text', 'text'), savedAt: json.required('dateTime', 'savedAt') }),
      // At 24 whole hours the draft still counts; at 25 it has expired.
      expired: ({ savedAt }, now) => wholeHoursSince(savedAt, now) >= 25,
    })
    // Text, time and user are read when the save runs, not when it is asked for, so a late save
    // writes the newest text.
    this.#saving = new DelayedSave(500, () =>
      this.#box.save(this.own(DRAFT), { text: this.text, savedAt: clock.now() }),
    )
    this.#saving.saveOnLeaving(lifecycle)
    makeState(this)
  }

  async open(): Promise<void> {
    const kept = await this.#box.get(this.own(DRAFT))
    // The empty key leaves just the user's prefix, so the draft of the field is in this list as
    // well.
    const drafts = await this.#box.withPrefix(this.own(''))
    runInAction(() => {
      this.text = kept?.text ?? ''
      this.drafts = drafts.map(({ text }) => text)
    })
    // Comes after the drafts are shown, because following a job can take long.
    const id = await this.#remembered.read()
    if (id) await this.follow(id)
  }

  async send(): Promise<void> {
    // Fixed contents, so uploadIdFor gets the same bytes on each send.
    const pages = [1, 2, 3].map((page) => new TextEncoder().encode(`page ${page}`))
    const shops = this.app.get(ShopSelectionProvider)
    await shops.ensureLoaded()
    const shopId = shops.selectedShop?.id ?? ''
    const answer = await submitPhotoJob(this.app.get(ServerTransport), {
      path: JOBS,
      fields: [
        ['shop_id', shopId],
        ['upload_id', await uploadIdFor(pages, 'trial', 'beer')],
      ],
      files: pages.map((data, at) => ({ field: 'images', name: `image_${at + 1}.jpg`, data: new Blob([data]) })),
      // Without an attempt number, or with 0, the text is "Queued"; with 2 it is "Attempt 2".
      onProgress: (_step, _of, attempt) => this.showJob(attempt ? `Attempt ${attempt}` : 'Queued'),
    })
    // Without data there is no id to remember or follow, so the failure is shown in place of the
    // job.
    if (!answer.data) return this.showJob(failureText(this.app.get(Bhasha), answer))
    // Remembered before following, so if the page closes meanwhile, the next open finds the id.
    await this.#remembered.keep(answer.data)
    await this.follow(answer.data)
  }

  write(text: string): void {
    this.text = text
    this.#saving.soon()
  }

  private async follow(id: string): Promise<void> {
    const server = this.app.get(ApiClient)
    // Taken before the first poll, so stopped compares with the session in which the following
    // began, and a change of session ends it.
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
    // After "stillRunning" or "stopped" the job may still go on, so its id stays for the next
    // open. Other ends forget it.
    if (end.end !== 'stillRunning' && end.end !== 'stopped') await this.#remembered.forget()
    this.showJob(end.end)
  }

  /**
   * The colon closes the id: the prefix of user 1 is "1:", which the keys of user 12 don't begin
   * with.
   */
  private own = (key: string) => `${this.#session.getUserId()}:${key}`

  private showJob(text: string): void {
    this.job = text
  }
}
