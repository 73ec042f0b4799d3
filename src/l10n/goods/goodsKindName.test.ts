/*
 * Checks that known categories are translated and everything else comes back unchanged.
 */
import { expect, test } from 'vitest'
import { testApp } from '#core/testApp.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { goodsKindName } from './goodsKindName.ts'
import { goodsKindTexts } from './texts/index.ts'

test('the server’s categories are said in the reader’s language, a shop’s own as they are written', async () => {
  const bhasha = testApp().app.get(Bhasha)
  // "constructor" would find something inherited if the kinds were looked up in a plain object.
  const names = ['Beer', 'Wine - Red', 'Country Liquor', 'IMFL', 'Gift packs', 'constructor', '']
  // Asks for the texts anew each time, so the same call follows the change of language.
  const shown = () => names.map((name) => goodsKindName(bhasha.of(goodsKindTexts), name))
  expect(shown()).toEqual(names)
  await bhasha.change('hi')
  expect(shown()).toEqual(['बीयर', 'रेड वाइन', 'देशी शराब', 'अंग्रेज़ी', 'Gift packs', 'constructor', ''])
})
