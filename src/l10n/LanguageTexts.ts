import type { Language } from '#core/config/languages.ts'
import type { TextArea } from './texts.ts'

type Texts = Readonly<Record<string, unknown>>

/** The texts of one language, as far as they are loaded. */
export class LanguageTexts {
  readonly language: Language
  /** By the name of the area. */
  readonly areas = new Map<string, Texts>()
  /** The home and the chats can be shown. */
  hasWork = false
  isWhole = false
  secondNames: ReadonlyMap<string, string> = new Map()
  private readonly keyed = new Map<string, string>()

  constructor(language: Language) {
    this.language = language
  }

  /** `files` by their paths: "/src/data/cash/texts/te.ts". */
  add(files: Readonly<Record<string, object>>): this {
    for (const [path, texts] of Object.entries(files)) {
      this.areas.set(path.slice('/src/'.length, path.lastIndexOf('/texts/')), texts as Texts)
      for (const [name, text] of Object.entries(texts)) if (name.includes('.')) this.keyed.set(name, text)
    }
    return this
  }

  of<T>(area: TextArea<T>): T {
    const texts = this.areas.get(area.name)
    if (!texts) throw new Error(`The texts of ${area.name} are not loaded in this language: ${this.language}`)
    return texts as T
  }

  /** A text by its second name ("home.today"); an unknown one shows itself. */
  text(key: string): string {
    const [area = '', name] = (this.secondNames.get(key) ?? (key || '?')).split('#')
    return name ? String(this.areas.get(area)?.[name] ?? key) : area
  }

  /** The built-in text of a dotted name, whichever area has it. */
  builtIn(key: string): string | undefined {
    return this.keyed.get(key)
  }
}
