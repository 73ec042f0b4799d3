import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import type { SupportAttachment } from '#data/people/support/SupportAttachment.ts'
import { SupportUploads } from '#data/people/support/SupportUploads.ts'
import { pickSupportFile } from '../attachments/pickSupportFile.tsx'

/** A photo or a file on its way to the support. What didn't get there stays, so that one tap tries again. */
export class FileToSend extends InApp {
  file: File | undefined = undefined
  busy = false
  hasFailed = false
  #uploaded: SupportAttachment | undefined
  readonly #take: (attachment: SupportAttachment) => Promise<boolean> | boolean

  /** `take`: what becomes of it once the server has it. false: it failed there. */
  constructor(app: App, take: (attachment: SupportAttachment) => Promise<boolean> | boolean) {
    super(app)
    this.#take = take
    makeState(this, { file: observableRef })
  }

  async pick(): Promise<void> {
    const file = await pickSupportFile(this.app)
    if (!file) return
    // The one that has failed first: nobody would see that it is missing.
    await this.send()
    if (this.file) return
    this.#uploaded = undefined
    runInAction(() => {
      this.file = file
    })
    await this.send()
  }

  async send(): Promise<void> {
    if (!this.file || this.busy) return
    this.busy = true
    this.hasFailed = false
    this.#uploaded ??= await this.app.get(SupportUploads).upload(this.file)
    const isThere = this.#uploaded !== undefined && (await this.#take(this.#uploaded))
    runInAction(() => {
      this.busy = false
      this.hasFailed = !isThere
      if (isThere) this.file = undefined
    })
  }

  drop() {
    this.file = undefined
    this.hasFailed = false
  }
}
