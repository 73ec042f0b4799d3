import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { testView } from '#kit/testView.tsx'
import { InboxScrollView } from './InboxScrollView.tsx'

test('a finger that is on its way to a chat while a card comes above the list opens no other one', async () => {
  const view = (cards: number) => (
    <InboxScrollView
      kept={{ scrollTop: 0 }}
      head={false}
      top={<div style={{ height: 60 * cards }} />}
      onRefresh={async () => {}}
    >
      {['first', 'second'].map((name) => (
        <button key={name} type="button" data-testid={name} style={{ display: 'block', height: 60 }}>
          {name}
        </button>
      ))}
    </InboxScrollView>
  )
  const { redraw } = testView(<div style={{ height: 400, display: 'flex' }}>{view(0)}</div>)
  await expect.element(page.getByTestId('second')).toBeVisible()
  const { left, top } = page.getByTestId('second').element().getBoundingClientRect()
  const touched = () => document.elementFromPoint(left + 5, top + 5)?.textContent
  expect(touched()).toBe('second')

  redraw(<div style={{ height: 400, display: 'flex' }}>{view(1)}</div>)
  await vi.waitFor(() => expect(['first', 'second']).not.toContain(touched()))
  await vi.waitFor(() => expect(touched()).toBe('first'))
})
