import type { Language } from '#core/config/languages.ts'
import type { TextArea } from './texts.ts'

/** All texts of one language. */
export class LanguageTexts {
  readonly language: Language
  private readonly areas: Readonly<Record<string, object>>
  private readonly keyed = new Map<string, string>()

  constructor(language: Language, areas: Readonly<Record<string, object>>) {
    this.language = language
    this.areas = areas
    for (const texts of Object.values(areas))
      for (const [name, text] of Object.entries(texts)) if (name.includes('.')) this.keyed.set(name, text)
  }

  of<T>(area: TextArea<T>): T {
    const texts = this.areas[`/src/${area.name}/texts/${this.language}.ts`]
    if (!texts) throw new Error(`src/${area.name}/texts/${this.language}.ts is missing`)
    return texts as T
  }

  /** The built-in text of a dotted name, whichever area has it. */
  builtIn(key: string): string | undefined {
    return this.keyed.get(key)
  }
}
