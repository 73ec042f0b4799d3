/*
 * Pins the digest to one known value, then compares the three kinds of input.
 */
import { expect, test } from 'vitest'
import { sha256 } from './sha256.ts'

test('a text, its bytes and a file of it have the same digest', async () => {
  const text = 'नमस्ते'
  const known = await sha256('abc')
  // Without a fixed value, the comparisons below would pass with any steady encoding.
  expect(known).toBe('ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad')
  expect(await sha256(new TextEncoder().encode(text))).toBe(await sha256(text))
  expect(await sha256(new Blob([text]))).toBe(await sha256(text))
})
