/*
 * Checks which tools each role finds, and that people can search in their own language. The first
 * table compares toolsOf with a written list per role; the second looks up everyday words in the
 * translated texts.
 */
import { expect, test } from 'vitest'
import { isFound } from '#core/text/isFound.ts'
import { textsIn } from '#l10n/LanguageTexts.ts'
import { toolTexts } from './texts/index.ts'
import { toolsOf } from './tools.ts'

/**
 * What every role in the table finds, even an undefined one; each row below names only what comes
 * on top.
 */
const EVERYBODY =
  'sale bill received bought products brands names transfers value register month inspector password phones help'

test.each([
  ['owner', 'photos purchases corrections report sheets finance excise audit warnings shops staff tips expenses'],
  [
    'Admin',
    'photos purchases corrections prices report sheets finance excise audit warnings shops staff tips expenses',
  ],
  [
    'manager',
    'photos purchases corrections prices report sheets finance excise audit warnings shops staff tips expenses',
  ],
  ['assistant_manager', 'photos purchases report sheets shops tips'],
  ['executive', 'shops tips'],
  ['salesman', ''],
  ['saas_admin', 'shops staff tips'],
  [undefined, ''],
])('the tools of somebody whose role is %s', (role, besides) => {
  const found = toolsOf(role).flatMap(({ tools }) => tools)
  // Both sides are sorted, so the order of the list isn't tested. The filter is needed because
  // splitting '' gives one empty string, which would count as a tool for the salesman.
  expect(found.sort()).toEqual([...EVERYBODY.split(' '), ...besides.split(' ').filter(Boolean)].sort())
})

test.each([
  ['hi', 'पर्चा', 'रेट', 'गलत'],
  ['hinglish', 'parcha', 'bhav', 'galat'],
  ['kn', 'ಚೀಟಿ', 'ದರ', 'ತಪ್ಪು'],
  ['te', 'షీట్', 'రేటు', 'తప్పు'],
] as const)(
  'who says it in %s finds the sheets, the prices, and where a mistake is corrected',
  async (language, sheet, price, wrong) => {
    const t = (await textsIn(language).load()).of(toolTexts)
    // The same three texts that the screen searches for a name, but without English, so the
    // translation has to contain the word itself.
    const sheets = [t.sheets, t.sheetsDoes, t.sheetsWords]
    const products = [t.products, t.productsDoes, t.productsWords]
    expect([isFound(sheet, ...sheets), isFound(price, ...products), isFound(wrong, ...sheets)]).toEqual([
      true,
      true,
      true,
    ])
  },
)
