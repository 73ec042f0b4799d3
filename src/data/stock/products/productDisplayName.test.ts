/*
 * Checks that a size is cut out of a product's name, while a plain number and a display name stay
 * as they are.
 */
import { expect, test } from 'vitest'
import { productDisplayName } from './productDisplayName.ts'

test.each([
  ['Classic Rum - 750ml', 'Classic Rum'],
  ['Grain Vodka 1.5 LTR Pet', 'Grain Vodka Pet'],
  ['Brand X 180Ml', 'Brand X'],
  ['Brand X - ', 'Brand X'],
  ['99 Lanterns', '99 Lanterns'],
])('"%s" is called "%s"', (name, shown) => {
  expect(productDisplayName({ name, displayName: '' })).toBe(shown)
  expect(productDisplayName({ name, displayName: 'Own 90ml' })).toBe('Own 90ml')
})
