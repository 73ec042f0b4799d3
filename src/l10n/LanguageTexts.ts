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

  /** Fetches what is missing: of these areas, or of all that the code at hand may say. */
  async load(names: Iterable<string> = knownAreas.keys()): Promise<this> {
    const missing = [...names].filter((name) => !this.areas.has(name))
    // The bundler leaves out what is imported and never used.
    await Promise.all(missing.map((name) => this.#fetch(knownAreas.get(name))))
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

  async #fetch(area: TextArea<unknown> | undefined): Promise<void> {
    if (!area) return
    const { default: texts } = await area.files[this.language]()
    for (const [key, text] of Object.entries(texts)) if (key.includes('.')) this.#keyed.set(key, text)
    this.areas.set(area.name, texts as Texts)
  }
}

const languages = new Map<Language, LanguageTexts>()

export function textsIn(language: Language): LanguageTexts {
  const texts = languages.get(language) ?? new LanguageTexts(language)
  languages.set(language, texts)
  return texts
}
