/*
 * Puts a fixed element on the page as the message, opens the menu for it, then moves and removes
 * the element to see the menu follow and close.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { testView } from '#kit/testView.tsx'
import { V2MessageMenu } from './V2MessageMenu.tsx'

test('the menu stays beside its message wherever that moves, and goes with it', async () => {
  // It stands outside the tested view, so the test can move and remove it without React.
  const bubble = document.body.appendChild(document.createElement('article'))
  bubble.style.cssText = 'position: fixed; top: 100px; left: 12px; width: 200px; height: 40px'
  const close = vi.fn()
  testView(<V2MessageMenu bubble={bubble} entries={[]} onPick={close} />)
  const menu = page.getByTestId('v2-message-menu')
  // 100 from the top, 40 high and a gap of 8 make 148; after the move, 300 + 40 + 8 = 348.
  await vi.waitFor(() => expect(menu.element()).toHaveStyle({ top: '148px' }))
  bubble.style.top = '300px'
  await vi.waitFor(() => expect(menu.element()).toHaveStyle({ top: '348px' }))
  expect(close).not.toHaveBeenCalled()
  bubble.remove()
  // Called without an id: closed, with no entry picked.
  await vi.waitFor(() => expect(close).toHaveBeenCalledWith())
})
