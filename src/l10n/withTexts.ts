import type { Language } from '#core/config/languages.ts'
import { textsIn } from './LanguageTexts.ts'
import type { TextFiles } from './texts.ts'

/** Whoever shows texts, in one language at a time: the app's `Bhasha`. Tests have several. */
export const speakers = new Set<{ readonly language: Language }>()

/**
 * Around each `import()`, put there by `textsWithCode.ts`: the code is handed out when it can speak. `files` have the
 * texts that come with it; they are fetched beside it.
 */
export async function withTexts<Code>(code: Promise<Code>, files: readonly TextFiles[] = []): Promise<Code> {
  for (;;) {
    const languages = spoken()
    const texts = languages.flatMap((language) => files.map((file) => file[language]()))
    const [loaded] = await Promise.all([code, ...texts])
    // What another piece of code still lacks is for its own reader to wait for.
    await Promise.allSettled(languages.map((language) => textsIn(language).load()))
    // Another language may have been chosen meanwhile.
    if (spoken().every((language) => languages.includes(language))) return loaded
  }
}

const spoken = () => [...new Set([...speakers].map(({ language }) => language))]
