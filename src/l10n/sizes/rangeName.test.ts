/*
 * Checks that English gives range labels back unchanged, while Telugu replaces the words and keeps
 * the figures.
 */
import { expect, test } from 'vitest'
import { testApp } from '#core/testApp.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { rangeName } from './rangeName.ts'
import { sizeRangeTexts } from './texts/index.ts'

test('a range keeps its label in English, and its figures in every language', async () => {
  const bhasha = testApp().app.get(Bhasha)
  const labels = ['90ml (Nip)', '330ml & Below', 'Keg/Bulk', '650ml']
  // A function, so that the second call reads the texts of the language chosen in between.
  const names = () => labels.map((label) => rangeName(bhasha.of(sizeRangeTexts), label))
  expect(names()).toEqual(labels)
  await bhasha.change('te')
  // The gap skips "Keg/Bulk", which has no figures to keep.
  const [nip, below, , plain] = names()
  // The character range is Unicode's Telugu block.
  expect(nip).toMatch(/^90ml \([\u0c00-\u0c7f]+\)$/)
  expect(below).toMatch(/330ml.*[\u0c00-\u0c7f]/)
  expect(plain).toBe('650ml')
})
