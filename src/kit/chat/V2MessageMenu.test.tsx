import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { testView } from '#kit/testView.tsx'
import { V2MessageMenu } from './V2MessageMenu.tsx'

test('the menu stays beside its message when the keyboard goes and all messages move', async () => {
  const bubble = document.body.appendChild(document.createElement('article'))
  bubble.style.cssText = 'position: fixed; top: 100px; left: 12px; width: 200px; height: 40px'
  testView(<V2MessageMenu bubble={bubble} entries={[]} onPick={() => {}} />)
  const menu = page.getByTestId('v2-message-menu')
  await vi.waitFor(() => expect(menu.element()).toHaveStyle({ top: '148px' }))
  bubble.style.top = '300px'
  await vi.waitFor(() => expect(menu.element()).toHaveStyle({ top: '348px' }))
  bubble.remove()
})
