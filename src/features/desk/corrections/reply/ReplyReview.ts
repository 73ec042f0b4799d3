/*
 * Drives the review of one answered sale correction, from loading through two confirmations to
 * acceptance. load opens the client and fetches the context and the marked page; next then offers
 * check, confirm, loadImage and confirmImage in that order. All of them pass through step, which
 * lets one run at a time and either stores its result or drops everything gathered so far. next
 * and status are worked out from the stored pieces, the stage and the run, so they need no upkeep
 * of their own.
 */
import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import type { SaleCorrectionBinding } from '#data/desk/corrections/bindings.ts'
import { type CorrectionCode, failUnless } from '#data/desk/corrections/CorrectionReplyFailure.ts'
import { ReviewRun } from '#data/desk/corrections/ReviewRun.ts'
import {
  type CorrectionEvidence,
  type CorrectionImagePreview,
  CorrectionReplyClient,
  type CorrectionReviewContext,
} from '#data/desk/corrections/reply/CorrectionReplyClient.ts'
import type { Reviewed } from '../doors.ts'

type Stage = 'loading' | 'ready' | 'checked' | 'held' | 'evidence' | 'accepted'

interface Loaded {
  readonly client: CorrectionReplyClient
  readonly context: CorrectionReviewContext
  /** The page with the marked row. */
  readonly page: Blob
}

/** The page as it would be from now on. */
interface Preview {
  readonly image: CorrectionImagePreview
  readonly page: Blob
}

/** How far the review of one answered amount has come. Whatever fails leads back to its beginning. */
export class ReplyReview extends InApp {
  loaded: Loaded | undefined = undefined
  evidence: CorrectionEvidence | undefined = undefined
  preview: Preview | undefined = undefined
  isPreviewSeen = false
  private stage: Stage = 'loading'
  readonly run: ReviewRun
  readonly stillCurrent: () => boolean
  readonly #binding: SaleCorrectionBinding

  constructor(app: App, { binding, stillCurrent }: Reviewed<SaleCorrectionBinding>) {
    super(app)
    this.#binding = binding
    this.stillCurrent = stillCurrent
    this.run = new ReviewRun(app, stillCurrent)
    makeState(this, {
      loaded: observableRef,
      evidence: observableRef,
      preview: observableRef,
      run: false,
      stillCurrent: false,
    })
    void this.load()
  }

  get status(): Stage | CorrectionCode {
    // An outdated binding outranks a failure, and a failure outranks the stage: after a failed run
    // the code of the failure is shown, although forget has set the stage back to 'loading'.
    return this.stillCurrent() ? (this.run.failure ?? this.stage) : 'changed'
  }

  /** What the user can do next; he sees it also while it runs. */
  get next(): 'check' | 'confirm' | 'load_image' | 'image_confirm' | 'reload' | undefined {
    if (!this.stillCurrent() || this.stage === 'accepted') return undefined
    // Nothing is offered while the first load runs. Once it has failed, reload is the only way on.
    if (!this.loaded) return this.run.busy ? undefined : 'reload'
    // What is loaded last is tested first: with a preview the evidence is there too, and asking
    // for that first would offer load_image again. Until the new page has been seen there is no
    // step at all.
    if (this.preview) return this.isPreviewSeen ? 'image_confirm' : undefined
    if (this.evidence) return 'load_image'
    // 'ready' and 'held' both give check, so numbers that were held can be checked again; only
    // 'checked' gives confirm.
    return this.stage === 'checked' ? 'confirm' : 'check'
  }

  load(): Promise<void> {
    const open = async (): Promise<Loaded> => {
      const client = await CorrectionReplyClient.open(this.app, this.#binding, this.stillCurrent)
      const context = await client.loadContext()
      return { client, context, page: blobOf(await client.loadSourceImage()) }
    }
    return this.step(open, (loaded) => {
      this.loaded = loaded
      this.stage = 'ready'
    })
  }

  check(): Promise<void> {
    // loaded is set whenever next offers this step. Called earlier, the method would throw here,
    // before step could make a failure of it. The same goes for the three methods below.
    const { client, context } = this.loaded!
    return this.step(
      () => client.checkNumbers(context),
      (isRight) => {
        this.stage = isRight ? 'checked' : 'held'
      },
    )
  }

  confirm(): Promise<void> {
    const { client, context } = this.loaded!
    return this.step(
      () => client.confirmEvidence(context),
      (evidence) => {
        this.evidence = evidence
        this.stage = 'evidence'
      },
    )
  }

  loadImage(): Promise<void> {
    const { client, context } = this.loaded!
    return this.step(
      () => client.loadReviewPreview(context, this.evidence!),
      (image) => {
        // The stage stays 'evidence'; from here on the presence of the preview decides what next
        // gives.
        this.preview = { image, page: blobOf(image) }
      },
    )
  }

  seePreview(page: Blob) {
    // Compared by identity, so a late report about a page that was dropped meanwhile doesn't count
    // for the one shown now.
    if (this.preview?.page === page) this.isPreviewSeen = true
  }

  confirmImage(): Promise<void> {
    const { client, context } = this.loaded!
    const confirm = () => {
      failUnless(this.isPreviewSeen, 'held')
      return client.confirmImageReview(context, this.evidence!, this.preview!.image)
    }
    return this.step(confirm, () => {
      this.stage = 'accepted'
    })
  }

  private async step<T extends NonNullable<unknown>>(work: () => Promise<T>, take: (result: T) => void): Promise<void> {
    // A call during a running step is dropped, not queued.
    if (this.run.busy) return
    const result = await this.run.run(work)
    // undefined stands for a run without a result, which is why T excludes it. A false from
    // checkNumbers is a result and goes to take, which makes the stage 'held'. After the await the
    // code is outside any action, hence runInAction.
    runInAction(() => (result === undefined ? this.forget() : take(result)))
  }

  private forget() {
    // Evidence and preview were fetched with the context in loaded, so they go together with it.
    // next then gives reload as soon as the run is idle.
    this.loaded = undefined
    this.evidence = undefined
    this.preview = undefined
    this.isPreviewSeen = false
    this.stage = 'loading'
  }
}

const blobOf = ({ bytes }: { bytes: Uint8Array<ArrayBuffer> }) => new Blob([bytes], { type: 'image/png' })
