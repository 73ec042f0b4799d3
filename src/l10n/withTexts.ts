import type { Language } from '#core/config/languages.ts'
import { textsIn } from './LanguageTexts.ts'
import type { TextFiles } from './texts.ts'

/** Whoever shows texts, in one language at a time: the app's `Bhasha`. Tests have several. */
export const speakers = new Set<{ readonly language: Language }>()

/**
 * Around each `import()`, put there by `textsWithCode.ts`: the code is handed out when it can speak. In a build `areas`
 * names what it says, and `files` have that: they are fetched beside the code.
 */
export async function withTexts<Code>(
  code: Promise<Code>,
  areas?: string,
  files: readonly TextFiles[] = [],
): Promise<Code> {
  for (;;) {
    const languages = spoken()
    const early = languages.flatMap((language) => files.map((file) => file[language]()))
    const [loaded] = await Promise.all([code, ...early])
    await Promise.all(languages.map((language) => textsIn(language).load(areas?.split(' '))))
    // Another language may have been chosen meanwhile.
    if (spoken().every((language) => languages.includes(language))) return loaded
  }
}

const spoken = () => [...new Set([...speakers].map(({ language }) => language))]
