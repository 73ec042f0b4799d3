/*
 * Checks in a real browser what InboxScrollView promises about position: rows don't jump under a
 * finger, and the place in the list outlives the list itself. Both tests hand in their own `kept`
 * object, which the view writes to, and measure real pixels. The first drives time by a test
 * clock, so its waits are exact; the second unmounts the list and mounts it again.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { testView } from '#kit/testView.tsx'
import { testClock } from '#platform/clock/testClock.ts'
import { InboxScrollView, type ScrollPlace } from './InboxScrollView.tsx'

test('cards that come above the list move it only when the finger rests, and then no tap meets a wrong chat', async () => {
  const clock = testClock()
  const kept: ScrollPlace = { scrollTop: 0 }
  const opened = vi.fn()
  // A card is 60 px high, so the number of cards sets how far the rows are pushed.
  const view = (cards: number) => (
    <div style={{ height: 400, display: 'flex' }}>
      <InboxScrollView
        kept={kept}
        head={false}
        top={
          <button type="button" data-testid="card" style={{ display: 'block', height: 60 * cards, padding: 0 }}>
            card
          </button>
        }
        onRefresh={async () => {}}
      >
        {['first', 'second', 'third'].map((name) => (
          <button key={name} type="button" data-testid={name} style={{ display: 'block', height: 60 }} onClick={opened}>
            {name}
          </button>
        ))}
      </InboxScrollView>
    </div>
  )
  const { redraw } = testView(view(1), { clock })
  const topOf = (name: string) => page.getByTestId(name).element().getBoundingClientRect().top
  // The first height must be noted before the card grows, or there would be nothing to hold the
  // rows to.
  await vi.waitFor(() => expect(kept.top?.height).toBe(60))
  const before = topOf('second')
  const second = page.getByTestId('second').element() as HTMLElement

  redraw(view(2))
  await expect.element(page.getByTestId('card')).toHaveStyle({ height: '120px' })
  await clock.move(1500)
  // The touch starts the wait again: 3000 ms after the redraw the rows still stand, and they move
  // only 2000 ms after the touch.
  second.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }))
  await clock.move(1500)
  expect(topOf('second')).toBe(before)
  await clock.move(500)
  expect(topOf('second')).toBe(before + 60)
  // Right after the move the finger may have meant the row that stood here before, so this click
  // must not arrive. The same click 500 ms later does.
  second.click()
  expect(opened).not.toHaveBeenCalled()
  await clock.move(500)
  second.click()
  expect(opened).toHaveBeenCalledOnce()

  // What he opens himself follows at once, and no room is kept for it.
  ;(page.getByTestId('card').element() as HTMLElement).click()
  redraw(view(3))
  // Three cards are 180 px, 120 more than at the start. The kept height stays 120, that of the
  // last change he didn't make himself.
  await vi.waitFor(() => expect(topOf('second')).toBe(before + 120))
  expect(kept.top?.height).toBe(120)
})

test('whoever comes back from another workspace stands where he was in the list', async () => {
  const kept: ScrollPlace = { scrollTop: 0 }
  const inbox = (
    <div style={{ height: 400, display: 'flex' }}>
      <InboxScrollView kept={kept} head={false} top="cards" onRefresh={async () => {}}>
        <div style={{ height: 2000 }}>chats</div>
      </InboxScrollView>
    </div>
  )
  const { place, redraw } = testView(inbox)
  const list = () => vi.waitUntil(() => place.querySelector('[data-testid=v2-inbox-scroll]'))
  ;(await list()).scrollTop = 700
  // Unmounting is what saves the place: the cleanup of the effect writes 700 into `kept`, and the
  // next mount reads it.
  redraw('another workspace')
  await vi.waitUntil(() => place.textContent?.includes('another workspace'))
  redraw(inbox)
  // Looked up again, because the new mount has a new element.
  expect((await list()).scrollTop).toBe(700)
})
