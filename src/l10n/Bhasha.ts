import { observableRef, runInAction } from 'mobx'
import {
  fillPlaceholders,
  type Language,
  type LanguageMap,
  languageTags,
  pickText,
  type TextValues,
} from '#core/config/languages.ts'
import { makeState } from '#core/makeState.ts'
import { type LanguageTexts, textsIn } from './LanguageTexts.ts'
import type { TextArea } from './texts.ts'
import { speakers } from './withTexts.ts'

/** The language that the app speaks now. `change` is for the one who keeps the choice; everybody else only reads. */
export class Bhasha {
  /** What the server's configuration says under a dotted name; it comes before the built-in text. */
  serverText: (key: string) => LanguageMap | undefined = () => undefined
  private loaded = textsIn('en')
  #wanted: Language = 'en'

  constructor() {
    makeState<this, 'loaded'>(this, {
      serverText: observableRef,
      loaded: observableRef,
      of: false,
      in: false,
      configText: false,
    })
    speakers.add(this)
  }

  get texts(): LanguageTexts {
    return this.loaded
  }

  get language(): Language {
    return this.texts.language
  }

  of<T>(area: TextArea<T>): T {
    return this.texts.of(area)
  }

  /** Another language beside the current one. */
  in(language: Language): Promise<LanguageTexts> {
    return textsIn(language).load()
  }

  /** A text that the server may replace; its name begins with its subject: "cash.held_days". */
  configText = (key: string, values?: TextValues): string => {
    const tag = languageTags[this.language]
    const text = pickText(this.serverText(key), tag, { [tag]: this.texts.builtIn(key) })
    return fillPlaceholders(text ?? key, values)
  }

  /** "overtaken": another language was asked for meanwhile. "unavailable": it can't be had, the old one stays. */
  async change(language: Language): Promise<'changed' | 'overtaken' | 'unavailable'> {
    this.#wanted = language
    const texts = textsIn(language)
    try {
      // A screen may open meanwhile.
      do await texts.load()
      while (!texts.isWhole)
    } catch {
      if (this.#wanted !== language) return 'overtaken'
      this.#wanted = this.language
      return 'unavailable'
    }
    if (this.#wanted !== language) return 'overtaken'
    runInAction(() => {
      this.loaded = texts
    })
    return 'changed'
  }
}
