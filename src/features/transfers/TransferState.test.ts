/*
 * Checks the rules of a transfer between shops as it is filled in, and the wording of how long ago
 * something was.
 */
import { expect, test } from 'vitest'
import { testApp } from '#core/testApp.ts'
import { TransferState } from './TransferState.ts'
import { agePehle } from './transferWords.ts'

const shop = (id: string) => ({ id, name: id })
const picked = (productId: string, available: number) => ({
  productId,
  productName: productId,
  size: '750ml',
  available,
})

test('no line asks for more than there is, and another sender has none of them', () => {
  const state = new TransferState(testApp().app)
  state.sendFrom(shop('main'))
  state.sendTo(shop('main'))
  // The sender can't also be the receiver, so this choice was ignored.
  expect(state.to).toBeUndefined()
  state.sendTo(shop('station'))
  state.add(picked('oversold', -2))
  // With -2 available the quantity is held at 0, and a line of 0 doesn't make the transfer ready.
  state.setQuantity('oversold', 5)
  expect([state.lines[0]?.quantity, state.isReady]).toEqual([0, false])

  // Adding the same product twice keeps one line, and 50 is cut to the 12 available. The line with
  // 0 stays in the list but is left out of toSend.
  state.add(picked('fort', 12))
  state.add(picked('fort', 12))
  state.setQuantity('fort', 50)
  expect([state.lines.length, state.toSend, state.isReady]).toEqual([
    2,
    [expect.objectContaining({ productId: 'fort', quantity: 12 })],
    true,
  ])

  // A new sender empties the lines but keeps the receiver, unless he is that receiver.
  state.sendFrom(shop('lake'))
  expect([state.lines, state.to?.id]).toEqual([[], 'station'])
  state.sendFrom(shop('station'))
  expect(state.to).toBeUndefined()
})

// A time ahead of now reads like the present, and parts are dropped: 90 minutes make 1 hour, 26
// hours make 1 day.
test.each([
  [-5, 'abhi'],
  [0.5, 'abhi'],
  [59, '59 minute pehle'],
  [90, '1 ghante pehle'],
  [26 * 60, '1 din pehle'],
])('%s minutes ago is "%s"', (minutes, text) => {
  const now = new Date('2026-01-05T06:00:00Z')
  expect(agePehle(new Date(now.getTime() - minutes * 60_000), now)).toBe(text)
})
