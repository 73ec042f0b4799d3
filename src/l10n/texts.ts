/** The shape of an area's texts in another language than English. */
export type SameAs<T> = { readonly [K in keyof T]: T[K] extends string ? string : T[K] }

/** Chooses by exactly 0, exactly 1, else the general form: the languages' own plural rules put 0 into "one". */
export const plural = (n: number, other: string, one = other, zero = other) => (n === 0 ? zero : n === 1 ? one : other)

export interface TextArea<T> {
  readonly name: string
  readonly texts?: T
}

/** `name` is the folder that holds the area's `texts/`, from `src/` on: "data/cash", "features/login", "l10n/common". */
export const textArea = <T>(name: string): TextArea<SameAs<T>> => ({ name })

/** What `useTexts` and `Bhasha.of` give for an area: `TextsOf<typeof cashTexts>`. */
export type TextsOf<Area> = Area extends TextArea<infer T> ? T : never
