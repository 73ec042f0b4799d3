/*
 * Tries the pattern at its edges: outer blanks pass, while an inner blank or a one-letter ending
 * fails.
 */
import { expect, test } from 'vitest'
import { EmailValidator } from './EmailValidator.ts'

test.each([
  [' ram.k+shop@mail.wines.co.in ', true],
  ['', false],
  ['ram@wines', false],
  ['ram@wines.i', false],
  ['ram k@wines.in', false],
])('"%s" is an address: %s', (text, isValid) => {
  expect(EmailValidator.isValid(text)).toBe(isValid)
})
