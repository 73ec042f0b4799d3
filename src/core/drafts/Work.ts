import type { JsonObject } from '../json/JsonObject.ts'
import type { SureSave } from '../pending/SureSave.ts'

/**
 * What is entered in a form, to tell whether it would be lost with its page. Nobody says that: it is lost when it is
 * neither what the form began with nor what lies on the phone.
 */
export class Work {
  readonly read: () => JsonObject
  /** Writes it to the phone at once. Whoever keeps the form there sets it. */
  keep: (() => Promise<void>) | undefined
  /** What sends it: `SureFields` names it. */
  sender: SureSave | undefined
  #begun: string
  #kept: string | undefined

  /** To be made when the form stands as its user first sees it. */
  constructor(read: () => JsonObject) {
    this.read = read
    this.#begun = this.text
  }

  get text(): string {
    return JSON.stringify(this.read())
  }

  /** `text`: as it was when it went to the phone, or to the server. */
  kept(text: string) {
    this.#kept = text
  }

  /** Whether anything is entered. */
  get isBegun(): boolean {
    return this.text !== this.#begun
  }

  /** As the form began: for who gives up what is entered. */
  get start(): JsonObject {
    return JSON.parse(this.#begun)
  }

  /** The next entry over the same fields. It may read like the last one. */
  beginAnew() {
    this.#begun = this.text
    this.#kept = undefined
  }

  get isUnsaved(): boolean {
    const { text } = this
    return text !== this.#begun && text !== this.#kept
  }

  /** Whether it would be lost if the page closed now, after what can be done against that. */
  async isLost(): Promise<boolean> {
    // What may have arrived is not to be called unsaved: he would enter it again.
    if (this.sender?.locked || !this.isUnsaved) return false
    await this.keep?.().catch(() => {})
    return this.isUnsaved
  }
}

/** Of a page that writes each change to the phone at once, or whose work outlives it in another way. */
export const keptAnyway = new Work(() => ({}))
