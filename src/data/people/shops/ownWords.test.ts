/*
 * Checks that a shop's name loses the leading words it shares with other shops, whatever their
 * case, but is never left empty.
 */
import { expect, test } from 'vitest'
import { ownWords } from './ownWords.ts'

/**
 * "Om" stands here twice: its namesake shares the only word, so the whole name has to come back.
 */
const SHOPS = ['Balaji Wines', 'Balaji Wines Main Road', 'BALAJI wines Lake View', 'Temple Bar', 'Om', 'Om'].map(
  (name) => ({ name }),
)

test.each([
  ['Balaji Wines Main Road', 'Main Road'],
  ['Balaji Wines Main Road · Cash', 'Main Road · Cash'],
  ['BALAJI wines Lake View', 'Lake View'],
  ['Balaji Wines', 'Balaji Wines'],
  ['Temple Bar', 'Temple Bar'],
  ['Om', 'Om'],
])('among its shops %s is %s', (name, own) => {
  expect(ownWords(name, SHOPS)).toBe(own)
})

test('the only shop keeps its name', () => {
  expect(ownWords('Balaji Wines', [{ name: 'Balaji Wines' }])).toBe('Balaji Wines')
})
