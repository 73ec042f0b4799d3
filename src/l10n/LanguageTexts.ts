import type { Language } from '#core/config/languages.ts'
import { secondNames } from './secondNames.ts'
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
    return this.area(area.name) as T
  }

  /** A text by its second name ("home.today"); an unknown one shows itself. */
  text(key: string): string {
    const [area = '', name] = (secondNames.get(key) ?? (key || '?')).split('#')
    return name ? String(this.area(area)[name]) : area
  }

  /** The built-in text of a dotted name, whichever area has it. */
  builtIn(key: string): string | undefined {
    return this.keyed.get(key)
  }

  private area(name: string): Readonly<Record<string, unknown>> {
    const texts = this.areas[`/src/${name}/texts/${this.language}.ts`]
    if (!texts) throw new Error(`src/${name}/texts/${this.language}.ts is missing`)
    return texts as Readonly<Record<string, unknown>>
  }
}
