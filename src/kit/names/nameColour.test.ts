import { expect, test } from 'vitest'
import { nameColour } from './nameColour.ts'

test('a person keeps his colour through every renaming; without an id it is that of the name', () => {
  expect(nameColour('u1', 'Ravi')).toBe(nameColour('u1', 'Ravi Kumar'))
  expect(nameColour(undefined, 'b')).toBe(nameColour('b', ''))
  // The hash would leave its 31 bits: 'Suresh Yadav' is 1,020,412,867 then.
  expect(['', 'a', 'सुरेश'].map((name) => nameColour('', name))).toEqual([
    '#e542a3',
    '#00a884',
    expect.stringMatching(/^#/),
  ])
})
