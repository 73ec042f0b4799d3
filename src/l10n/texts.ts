import type { Language } from '#core/config/languages.ts'

/** The shape of an area's texts in another language than English. */
export type SameAs<T> = { readonly [K in keyof T]: T[K] extends string ? string : T[K] }

/** Chooses by exactly 0, exactly 1, else the general form: the languages' own plural rules put 0 into "one". */
export const plural = (n: number, other: string, one = other, zero = other) => (n === 0 ? zero : n === 1 ? one : other)

export type TextFiles = Readonly<Record<Language, () => Promise<{ readonly default: object }>>>

export interface TextArea<T> {
  readonly name: string
  readonly files: TextFiles
  readonly texts?: T
}

/** Every area that some loaded code may say. */
export const knownAreas = new Map<string, TextArea<unknown>>()

/**
 * `name` is the folder that holds the area's `texts/`, from `src/` on: "data/money/cash", "features/people/login", "l10n/common".
 * `files` come from `textsWithCode.ts`, which reads the folder.
 */
export function textArea<T>(name: string, files = {} as TextFiles): TextArea<SameAs<T>> {
  const area = { name, files }
  knownAreas.set(name, area)
  return area
}

/** What `useTexts` and `Bhasha.of` give for an area: `TextsOf<typeof cashTexts>`. */
export type TextsOf<Area> = Area extends TextArea<infer T> ? T : never
