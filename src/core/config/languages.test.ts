/*
 * Pins down how a text falls back between languages and how placeholders are filled.
 */
import { expect, test } from 'vitest'
import { fillPlaceholders, pickText } from './languages.ts'

test('a text is picked in the wanted language, gap by gap, and last in English', () => {
  expect(pickText({ hinglish: 'Parcha' }, 'hi-Latn', { 'hi-Latn': 'Panna' })).toBe('Panna')
  expect(pickText({ hinglish: 'Parcha' }, 'hi-Latn')).toBe('Parcha')
  // An empty text counts as a gap, so the fallback's Hindi comes before the English.
  expect(pickText({ en: 'Page', hi: '' }, 'hi', { hi: 'पन्ना' })).toBe('पन्ना')
  expect(pickText({ en: 'Page', hi: '' }, 'hi')).toBe('Page')
  expect(pickText(undefined, 'te', {})).toBeUndefined()
})

test('only names with a value are filled in', () => {
  expect(fillPlaceholders('Panna {n}/{max}', { n: 2 })).toBe('Panna 2/{max}')
  expect(fillPlaceholders('{constructor}', {})).toBe('{constructor}')
  // As a plain replacement string, `$&` would put the matched placeholder back in.
  expect(fillPlaceholders('{amount}', { amount: '$& 5' })).toBe('$& 5')
})
