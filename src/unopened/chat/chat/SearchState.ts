import { observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { ChatApi } from '#data/chat/chat/ChatApi.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { responseOf } from '#data/chat/chat/responseOf.ts'
import { searchMessages } from './searchMessages.ts'

const PAUSE_MS = 350
const FEWEST_LETTERS = 2

/** What is looked for in one group. Another word is another `Load`: an answer never stands under a word of later. */
export class SearchState extends InApp {
  text = ''
  /** The word that was searched last. */
  word = ''
  hits: Load<readonly ChatMessage[]> | undefined = undefined
  /** The search was asked for, and there is too little to look for. */
  isTooShort = false
  #cancel = () => {}
  readonly #groupId: string

  constructor(app: App, groupId: string) {
    super(app)
    this.#groupId = groupId
    makeState(this, { hits: observableRef })
  }

  write(text: string) {
    this.#cancel()
    this.text = text
    const { length } = text.trim()
    if (length === 0) this.clear()
    else if (length >= FEWEST_LETTERS) this.#cancel = this.app.platform.clock.after(PAUSE_MS, this.search)
  }

  search() {
    this.#cancel()
    const word = this.text.trim()
    this.isTooShort = word.length < FEWEST_LETTERS
    if (this.isTooShort || (word === this.word && this.hits?.isLoading)) return
    this.word = word
    this.hits = new Load(this.app, async () =>
      responseOf(await searchMessages(this.app.get(ChatApi), this.#groupId, word)),
    )
    void this.hits.load()
  }

  clear() {
    this.end()
    this.text = ''
    this.word = ''
    this.hits = undefined
    this.isTooShort = false
  }

  end() {
    this.#cancel()
  }
}

/** The text in parts; every second one is what was looked for, in small or in capital letters. */
export function markedParts(text: string, word: string): readonly string[] {
  if (!word) return [text]
  // In lower case some letters are longer, and every place behind them would be another one.
  return text.split(new RegExp(`(${word.replace(/[\\^$.*+?()[\]{}|/]/g, '\\$&')})`, 'giu'))
}
