import type { TextsOf } from '#l10n/texts.ts'
import type { ExpenseCategory } from './ExpenseCategory.ts'
import en from './texts/en.ts'
import hi from './texts/hi.ts'
import hinglish from './texts/hinglish.ts'
import type { expenseTexts } from './texts/index.ts'
import kn from './texts/kn.ts'
import te from './texts/te.ts'

/**
 * The usual heads of a shop's expenses. Of each: the key of its name in our texts, and the name of the category that is
 * made on the server when it has none yet. What a sale sheet takes out of its till has headings of its own
 * (`ExpenseHeaderProvider` in the classic interface): they lie on the phone, and are no categories.
 */
const HEADS = {
  rent: ['rent', 'Rent'],
  electricity: ['electricity', 'Electricity'],
  wages: ['wages', 'Wages'],
  tea_snacks: ['teaAndSnacks', 'Tea and snacks'],
  transport: ['transport', 'Transport'],
  repairs: ['repairs', 'Repairs'],
  other: ['other', 'Other'],
} as const

export type HeadCode = keyof typeof HEADS

const CODES = Object.keys(HEADS) as HeadCode[]

/** Other names that shops have given to categories of the usual heads. */
const ALIASES: Readonly<Record<string, HeadCode>> = {
  kiraya: 'rent',
  'electricity bill': 'electricity',
  bijli: 'electricity',
  salary: 'wages',
  salaries: 'wages',
  labour: 'wages',
  tea: 'tea_snacks',
  chai: 'tea_snacks',
  'chai pani': 'tea_snacks',
  refreshment: 'tea_snacks',
  freight: 'transport',
  cartage: 'transport',
  dhulai: 'transport',
  repair: 'repairs',
  maintenance: 'repairs',
  others: 'other',
  misc: 'other',
  miscellaneous: 'other',
}

/** What an expense can be written on: a usual head, or one that the tenant has made. */
export interface V2Mad {
  readonly key: string
  readonly label: string
  /** Missing for a head that the tenant has made. */
  readonly code?: HeadCode | undefined
  /** Its category on the server; missing until there is one. */
  readonly category?: ExpenseCategory | undefined
}

export const serverNameOf = (code: HeadCode): string => HEADS[code][1]

const normaliseCategoryName = (name: string): string => name.trim().toLowerCase().replace(/\s+/g, ' ')

/**
 * The heads by their names in all languages: whoever made a category spoke his own. If two heads have the same name,
 * the first one gets it.
 */
const codesByName = (() => {
  const codes = new Map<string, HeadCode>()
  const add = (name: string, code: HeadCode) => {
    const known = normaliseCategoryName(name)
    if (known && !codes.has(known)) codes.set(known, code)
  }
  for (const texts of [en, hi, hinglish, kn, te]) {
    for (const code of CODES) {
      const name = texts[HEADS[code][0]]
      for (const part of [name, ...name.split('/')]) add(part, code)
    }
  }
  return codes
})()

export function categoryCodeOf(name: string): HeadCode | undefined {
  const known = normaliseCategoryName(name)
  return codesByName.get(known) ?? (Object.hasOwn(ALIASES, known) ? ALIASES[known] : undefined)
}

/** A head's name in the reader's language: a colleague, or the server, may have named it in another. */
export function headNameFor(name: string, texts: TextsOf<typeof expenseTexts>): string {
  const code = categoryCodeOf(name)
  return code ? texts[HEADS[code][0]] : name
}

/** The first category of a head is the one that is used; others like it aren't offered. */
export const categoryOfHead = (code: HeadCode, categories: readonly ExpenseCategory[]): ExpenseCategory | undefined =>
  categories.find(({ id, name }) => id && categoryCodeOf(name) === code)

export function buildCategoryChoices(
  categories: readonly ExpenseCategory[],
  texts: TextsOf<typeof expenseTexts>,
): readonly V2Mad[] {
  const usual = CODES.map((code) => ({
    key: code,
    label: texts[HEADS[code][0]],
    code,
    category: categoryOfHead(code, categories),
  }))
  const own = categories
    .filter(({ id, name }) => id && name.trim() && !categoryCodeOf(name))
    .map((category) => ({ key: `id:${category.id}`, label: category.name.trim(), category }))
  return [...usual, ...own]
}

/** Adds the categories that this form has just made: the list may have been read before. */
export const mergeCreatedCategories = (
  categories: readonly ExpenseCategory[],
  created: ReadonlyMap<HeadCode, string>,
): readonly ExpenseCategory[] => [
  ...categories,
  ...[...created]
    .filter(([, id]) => !categories.some((one) => one.id === id))
    .map(([code, id]) => ({ id, name: serverNameOf(code) })),
]
