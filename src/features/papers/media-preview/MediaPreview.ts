/*
 * Keeps the paths in the preview, the place of the seen one and the caption, and carries out what
 * is done with them. Adding, replacing and sending pass through `#run`, where a failed step
 * becomes a refusal in the user's language. New paths or words are told to the opener by
 * `changed`; a mere turn of the page is not. The preview closes with an empty pick from `giveUp`,
 * or with the full one from `send`.
 */
import { observable, observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { Action, Refusal } from '#core/async/Action.ts'
import { Work } from '#core/drafts/Work.ts'
import { makeState } from '#core/makeState.ts'
import { chatIsPdfPath } from '#data/chat/chat/ChatAttachment.ts'
import { photoTexts } from '#kit/photos/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { ChatMediaPick, PreviewInput } from './screens.ts'
import { previewTexts } from './texts/index.ts'

/** What stands in the preview, and what is being done with it. */
export class MediaPreview {
  paths: readonly string[]
  caption: string
  /** Which one is seen. */
  at = 0
  /** What the phone can't show: the server could read it no better. */
  readonly unreadable = observable.set<string>()
  readonly work: Action
  readonly chosen: Work
  readonly #bhasha: Bhasha
  readonly #input: PreviewInput
  readonly #close: (pick?: ChatMediaPick) => void

  constructor(app: App, input: PreviewInput, close: (pick?: ChatMediaPick) => void) {
    this.paths = input.paths
    this.caption = input.initialCaption ?? ''
    this.work = new Action(app)
    this.#bhasha = app.get(Bhasha)
    this.#input = input
    this.#close = close
    // Whoever has opened it may keep each change.
    this.chosen = new Work(() => (input.onChange ? {} : { paths: this.paths, caption: this.caption }))
    // `paths` is observed by reference: each change must put a new array in its place, as a push
    // into the old one would redraw nothing.
    makeState(this, { paths: observableRef, unreadable: false, work: false })
  }

  get canSend(): boolean {
    return !this.work.busy && this.paths.length > 0
  }

  noteUnreadable(path: string) {
    this.unreadable.add(path)
  }

  get shown(): string | undefined {
    // With an empty list the index is -1, which gives undefined.
    return this.paths[Math.min(this.at, this.paths.length - 1)]
  }

  get isPhoto(): boolean {
    return this.shown !== undefined && !chatIsPdfPath(this.shown)
  }

  turnTo(at: number) {
    this.at = at
  }

  write(caption: string) {
    this.caption = caption
    this.changed()
  }

  giveUp() {
    this.#close({ paths: [], caption: '' })
  }

  /** Without the last one there is nothing to look at. */
  drop() {
    if (this.work.busy) return
    if (this.paths.length < 2) return this.giveUp()
    this.paths = this.paths.filter((_, place) => place !== this.at)
    // Dropping the last of three moves `at` from 2 to 1. Dropping the first leaves it at 0, where
    // the next one now stands.
    this.at = Math.min(this.at, this.paths.length - 1)
    this.changed()
  }

  add = (pick: () => Promise<readonly string[]>): Promise<void> =>
    this.#change(async () => {
      const more = await pick()
      if (!more.length) return
      runInAction(() => {
        this.paths = [...this.paths, ...more]
        this.at = this.paths.length - 1
        this.changed()
      })
    })

  /** Another photo in place of the one that is seen, unless that has moved meanwhile. */
  replace(make: (path: string) => Promise<string | undefined>): Promise<void> {
    const { at, shown } = this
    if (!shown || !this.isPhoto) return Promise.resolve()
    return this.#change(async () => {
      const made = await make(shown)
      if (!made || this.paths[at] !== shown) return
      runInAction(() => {
        this.paths = this.paths.with(at, made)
        this.changed()
      })
    })
  }

  async send(): Promise<void> {
    if (!this.canSend) return
    const { pick } = this
    // Searched by `paths`, since the set also keeps what was dropped or replaced since. The first
    // one found is turned to, and nothing is sent.
    const wrong = this.paths.findIndex((path) => this.unreadable.has(path))
    if (wrong >= 0) {
      this.turnTo(wrong)
      await this.work.run(async () => new Refusal(this.#bhasha.of(photoTexts).notRead))
      return
    }
    await this.#run(this.#bhasha.of(previewTexts).notTaken, async () => {
      // Without `onSend` the opener gets the pick from `close` alone.
      await this.#input.onSend?.(pick)
      this.#close(pick)
    })
  }

  private get pick(): ChatMediaPick {
    return { paths: this.paths, caption: this.caption.trim() }
  }

  private changed() {
    this.#input.onChange?.({ paths: this.paths, caption: this.caption })
  }

  #change(step: () => Promise<void>): Promise<void> {
    return this.#run(this.#bhasha.configText('tray.pick_failed'), step)
  }

  async #run(failed: string, step: () => Promise<void>): Promise<void> {
    // The step's own error is dropped; the user reads `failed` instead.
    await this.work.run(() =>
      step().then(
        () => true,
        () => new Refusal(failed),
      ),
    )
  }
}
