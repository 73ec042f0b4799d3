/*
 * Builds the searchable text of goods and runs typed searches over it. Both sides turn a size into
 * a word such as "=750ml", whose "=" keeps "50ml" from matching inside it.
 */
import { expect, test } from 'vitest'
import { goodsText, searchGoods } from './findGoods.ts'

test.each([
  ['750 ML', 'Old Fort', ['old fort 750ml', '750', 'fort 0.75 l'], ['180ml', 'kite']],
  // Its size stands only in its name.
  ['', 'Nandi Special 750ml', ['Nandi Special 750ml', 'nandi special 750', '750 ml'], ['180ml', '50ml']],
  ['N/A', 'Nandi Special (180 ML)', ['nandi 180ml'], ['750ml']],
])('goods of size "%s", called "%s", are found by what people type', (size, name, found, missed) => {
  const isFound = (typed: string) => searchGoods(typed)(goodsText(size, undefined, name))
  // Filtering both lists together proves the hits and the misses at once.
  expect([...found, ...missed].filter(isFound)).toEqual(found)
})
