import { makeAutoObservable, observableRef, runInAction } from 'mobx'
import {
  fillPlaceholders,
  type Language,
  type LanguageMap,
  languageTags,
  pickText,
  type TextValues,
} from '#core/config/languages.ts'
import type { LanguageTexts } from './LanguageTexts.ts'
import { loadedLanguage, loadLanguage, loadWork } from './loadLanguage.ts'
import type { TextArea } from './texts.ts'

/** The language that the app speaks now. `change` is for the one who keeps the choice; everybody else only reads. */
export class Bhasha {
  /** What the server's configuration says under a dotted name; it comes before the built-in text. */
  serverText: (key: string) => LanguageMap | undefined = () => undefined
  private loaded = loadedLanguage('en')
  #wanted: Language = 'en'

  constructor() {
    makeAutoObservable<this, 'loaded'>(
      this,
      {
        serverText: observableRef,
        loaded: observableRef,
        of: false,
        text: false,
        in: false,
        loadRest: false,
        configText: false,
      },
      { autoBind: true },
    )
  }

  get texts(): LanguageTexts {
    if (!this.loaded) throw new Error('A text is asked for before the first language is loaded')
    return this.loaded
  }

  get language(): Language {
    return this.texts.language
  }

  of<T>(area: TextArea<T>): T {
    return this.texts.of(area)
  }

  /** A text by its second name, as older screens know it: "home.today". */
  text(key: string): string {
    return this.texts.text(key)
  }

  /** What the way in could do without. Ends when the home and the chats can be shown; the other screens' texts follow. */
  async loadRest(): Promise<void> {
    const { language } = this
    await loadWork(language)
    // Whoever opens such a screen before they are there loads them himself, and hears when they can't be had.
    loadLanguage(language).catch(() => {})
  }

  /** Another language beside the current one. */
  in(language: Language): Promise<LanguageTexts> {
    return loadLanguage(language)
  }

  /** A text that the server may replace; its name begins with its subject: "cash.held_days". */
  configText = (key: string, values?: TextValues): string => {
    const tag = languageTags[this.language]
    const text = pickText(this.serverText(key), tag, { [tag]: this.texts.builtIn(key) })
    return fillPlaceholders(text ?? key, values)
  }

  /** "overtaken": another language was asked for meanwhile. "unavailable": it can't be had, the old one stays. */
  async change(language: Language, load = loadLanguage): Promise<'changed' | 'overtaken' | 'unavailable'> {
    this.#wanted = language
    const texts = await load(language).catch(() => undefined)
    if (this.#wanted !== language) return 'overtaken'
    if (!texts) {
      this.#wanted = this.loaded?.language ?? 'en'
      return 'unavailable'
    }
    runInAction(() => {
      this.loaded = texts
    })
    return 'changed'
  }
}
