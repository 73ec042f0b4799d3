/*
 * Checks the two id patterns side by side, and the digest over a text, its bytes and a blob.
 */
import { expect, test } from 'vitest'
import { sha256 } from './sha256.ts'
import { idLike, isUuid } from './uuid.ts'

// The second row fails only by its version digit 6, the third only by a 7 where 8, 9, a or b must
// stand; both keep the form.
test.each([
  ['9F1C2D3E-4A5B-4C6D-8E7F-0123456789AB', true, true],
  ['9f1c2d3e-4a5b-6c6d-8e7f-0123456789ab', false, true],
  ['9f1c2d3e-4a5b-4c6d-7e7f-0123456789ab', false, true],
  ['00000000-0000-0000-0000-000000000000', false, true],
  ['9f1c2d3e4a5b4c6d8e7f0123456789ab', false, false],
  [17, false, false],
])('%s: a real id %s, in the form of one %s', (value, real, like) => {
  expect([isUuid(value), idLike(value)]).toEqual([real, like])
})

test('a text, its bytes and a file of it have the same digest', async () => {
  const text = 'नमस्ते'
  const known = await sha256('abc')
  expect(known).toBe('ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad')
  expect(await sha256(new TextEncoder().encode(text))).toBe(await sha256(text))
  expect(await sha256(new Blob([text]))).toBe(await sha256(text))
})
