/*
 * Pins the colours themselves, so that a change to the hash or the list is noticed.
 */
import { expect, test } from 'vitest'
import { nameColour } from './nameColour.ts'

test('a person keeps his colour through every renaming; without an id it is that of the name', () => {
  expect(nameColour('u1', 'Ravi')).toBe(nameColour('u1', 'Ravi Kumar'))
  // '' hashes to 0, the first colour; 'a' to 97, and 97 % 10 picks the one at index 7.
  const names = ['', 'a', 'Suresh Yadav', 'सुरेश 🍺'].map((name) => nameColour(undefined, name))
  expect(names).toEqual(['#e542a3', '#7c5cd6', '#2a7dbf', '#6a9a23'])
})
