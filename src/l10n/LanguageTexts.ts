import type { Language } from '#core/config/languages.ts'
import { knownAreas, type TextArea } from './texts.ts'

type Texts = Readonly<Record<string, unknown>>

/** The texts of one language, as far as they are loaded. */
export class LanguageTexts {
  readonly language: Language
  /** By the name of the area. */
  readonly areas = new Map<string, Texts>()
  readonly #keyed = new Map<string, string>()

  constructor(language: Language) {
    this.language = language
  }

  /** Whether all code that is there can speak. */
  get isWhole(): boolean {
    return [...knownAreas.keys()].every((name) => this.areas.has(name))
  }

  /** Fetches what is missing. When something can't be had, the rest is there nevertheless. */
  async load(): Promise<this> {
    while (!this.isWhole) {
      const missing = [...knownAreas.values()].filter(({ name }) => !this.areas.has(name))
      const results = await Promise.allSettled(missing.map((area) => this.#fetch(area)))
      for (const result of results) if (result.status === 'rejected') throw result.reason
    }
    return this
  }

  of<T>(area: TextArea<T>): T {
    const texts = this.areas.get(area.name)
    if (!texts) throw new Error(`The texts of ${area.name} are not loaded in this language: ${this.language}`)
    return texts as T
  }

  /** The built-in text of a dotted name, whichever area has it. */
  builtIn(key: string): string | undefined {
    return this.#keyed.get(key)
  }

  async #fetch({ name, files }: TextArea<unknown>): Promise<void> {
    const { default: texts } = await files[this.language]()
    for (const [key, text] of Object.entries(texts)) if (key.includes('.')) this.#keyed.set(key, text)
    this.areas.set(name, texts as Texts)
  }
}

const languages = new Map<Language, LanguageTexts>()

export function textsIn(language: Language): LanguageTexts {
  const texts = languages.get(language) ?? new LanguageTexts(language)
  languages.set(language, texts)
  return texts
}
