/*
 * Checks the layout pieces in a real browser, because the answers lie in scrolling, hit testing,
 * computed styles and touch events. The tests mount what they need through `testView` and wait for
 * it to appear before they measure. `pull` plays the finger wherever a page is dragged down, while
 * `reload` and `Shelf` serve the test of the long workspace.
 */
import { Virtualizer } from 'virtua'
import { expect, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { CollapsibleSummary } from '#classic/kit/layout/CollapsibleSummary.tsx'
import { V2Button } from '#kit/controls/Button.tsx'
import { testView } from '#kit/testView.tsx'
import { testClock } from '#platform/clock/testClock.ts'
import { testConnectivity } from '#platform/connectivity/testConnectivity.ts'
import { testLifecycle } from '#platform/lifecycle/testLifecycle.ts'
import { CountBadge } from './CountBadge.tsx'
import { HeadedScroll, usePageScroll, useRefresh } from './HeadedScroll.tsx'
import { Page } from './Page.tsx'
import { V2Progress } from './ProgressBar.tsx'
import { Row } from './Row.tsx'
import { SideBySide } from './SideBySide.tsx'
import { EmptyListState, Khali } from './StateView.tsx'
import { TappableRow } from './TappableRow.tsx'

/**
 * Plays one finger that goes down by `distance` pixels in five equal moves and lifts: 300 gives
 * moves at 60, 120, 180, 240 and 300. By the sums in `usePull`, 60 counts as 30, short of the 64
 * needed, while 300 counts as 150, is capped at 96 and suffices.
 */
function pull(target: Element, distance: number) {
  const send = (type: string, y: number) => {
    // A lifted finger is no longer among the touches, so the last event carries none.
    const touches = type === 'touchend' ? [] : [new Touch({ identifier: 1, target, clientX: 100, clientY: 100 + y })]
    // It must bubble, since the target is a piece inside the page and the listener sits on an
    // element around it.
    target.dispatchEvent(new TouchEvent(type, { touches, bubbles: true, cancelable: true }))
  }
  send('touchstart', 0)
  for (let step = 1; step <= 5; step++) send('touchmove', (distance * step) / 5)
  send('touchend', distance)
}

test('an empty page is pulled to refresh, once until the answer, and only from its top', async () => {
  // Keeps the `resolve` of each refresh, so that it stays unanswered until the test calls it.
  const answers: (() => void)[] = []
  const refresh = vi.fn(() => new Promise<void>((done) => answers.push(done)))
  const { place, redraw } = testView(
    <Page onRefresh={refresh}>
      <Khali message="no chats" />
    </Page>,
  )
  place.style.height = '400px'
  await expect.element(page.getByText('no chats')).toBeVisible()
  const text = () => page.getByText('no chats').element()
  pull(text(), 60)
  expect(refresh).not.toHaveBeenCalled()
  pull(text(), 300)
  await expect.element(page.getByRole('status')).toBeVisible()
  // The first refresh is still unanswered here, so this pull must not start a second.
  pull(text(), 300)
  expect(refresh).toHaveBeenCalledTimes(1)
  answers[0]?.()
  await vi.waitFor(() => expect(page.getByRole('status').query()).toBeNull())

  redraw(
    <Page onRefresh={refresh}>
      <p style={{ height: 2000 }}>no chats</p>
    </Page>,
  )
  await vi.waitFor(() => expect(text().clientHeight).toBe(2000))
  // No longer at the top: the same pull that refreshed before now has to leave `refresh` at one
  // call.
  text().closest('[class*=scroll]')!.scrollTop = 50
  pull(text(), 300)
  expect(refresh).toHaveBeenCalledTimes(1)
})

test.each([false, true])(
  'what one types, and the button below, can be seen above a keyboard that leaves hardly any room, also where one can pull: %s',
  async (isPulled) => {
    // Lower than the bar and the button together, which need 60 + 120 = 180 pixels.
    await page.viewport(640, 170)
    // Puts the size back for the tests that follow, even when this one fails.
    onTestFinished(() => page.viewport(390, 844))
    const refresh = vi.fn(async () => {})
    const { place } = testView(
      <Page
        top={<div style={{ height: 60 }} />}
        bottom={
          <button type="button" style={{ height: 120 }}>
            Save
          </button>
        }
        {...(isPulled && { onRefresh: refresh })}
      >
        <input style={{ marginTop: 300, height: 50 }} />
      </Page>,
    )
    Object.assign(place.style, { height: '100vh', overflow: 'auto' })
    for (const role of ['textbox', 'button'] as const) {
      await expect.element(page.getByRole(role)).toBeInTheDocument()
      const piece = page.getByRole(role).element()
      piece.scrollIntoView({ block: 'nearest' })
      const { left, top, height } = piece.getBoundingClientRect()
      // The topmost element at a point just inside the piece must be the piece itself; a bar lying
      // over it would be found instead.
      expect(document.elementFromPoint(left + 9, top + height / 2)).toBe(piece)
    }
    // A finger that wants back to the bar pulls nothing down.
    pull(page.getByRole('textbox').element(), 300)
    expect(refresh).not.toHaveBeenCalled()
  },
)

test('what has stood open since yesterday is read anew, but not after a look at the camera', async () => {
  const refresh = vi.fn(async () => {})
  const [clock, lifecycle, connectivity] = [testClock(), testLifecycle(), testConnectivity()]
  testView(<Page onRefresh={refresh}>₹8,42,350 due</Page>, { clock, lifecycle, connectivity })
  await expect.element(page.getByText('₹8,42,350 due')).toBeVisible()
  // Minutes in the background, and the calls counted in total by then: none after 1 minute, one
  // after two days.
  for (const [minutes, times] of [
    [1, 0],
    [48 * 60, 1],
  ] as const) {
    lifecycle.become('hidden')
    await clock.move(minutes * 60_000)
    // Offline before it comes to the front, so that the network's return below is a separate
    // event.
    connectivity.become('none')
    lifecycle.become('front')
    expect(refresh).toHaveBeenCalledTimes(times)
  }
  // The network wakes up later than the phone.
  for (const kind of ['wifi', 'mobile'] as const) connectivity.become(kind)
  // Only `wifi` adds a call, as it ends the time without a network; going on to `mobile` adds
  // none.
  expect(refresh).toHaveBeenCalledTimes(2)
})

test('a summary starts open, and stays closed when it was closed, each by its own name', async () => {
  const summaries = (
    <>
      <CollapsibleSummary id="cash" testId="cash" header="Cash">
        <button type="button">inside cash</button>
      </CollapsibleSummary>
      <CollapsibleSummary id="stock" testId="stock" header="Stock">
        details
      </CollapsibleSummary>
    </>
  )
  const { app } = testView(summaries)
  const cash = page.getByTestId('cash')
  await expect.element(cash).toHaveAttribute('aria-expanded', 'true')
  await userEvent.click(cash)
  await expect.element(cash).toHaveAttribute('aria-expanded', 'false')
  // Closed content stays in the document, but under an `inert` ancestor, where it takes neither
  // focus nor taps.
  expect(page.getByText('inside cash').element().closest('[inert]')).not.toBeNull()

  // A second view with the same preferences stands for a later start. It is searched through its
  // own `place`, so that the first view's summaries can't answer.
  const again = testView(summaries, { preferences: app.platform.preferences }).place
  const isOpen = (id: string) => again.querySelector(`[data-testid=${id}]`)?.getAttribute('aria-expanded')
  await vi.waitFor(() => expect([isOpen('cash'), isOpen('stock')]).toEqual(['false', 'true']))
})

test('small figures: nothing at 0, a cap, and a full bar when there is nothing to do', async () => {
  testView(
    <>
      <CountBadge n={0} testId="none" />
      <CountBadge n={99} testId="exact" />
      <CountBadge n={1000} cap={999} testId="many" />
      <V2Progress done={3} total={0} label="no pages" />
      <V2Progress done={0} total={4} label="four pages" />
    </>,
  )
  await expect.element(page.getByTestId('exact')).toHaveTextContent('99')
  await expect.element(page.getByTestId('many')).toHaveTextContent('999+')
  // Asked only after the other badges are there; before the first drawing, the absence would prove
  // nothing.
  expect(page.getByTestId('none').query()).toBeNull()
  // 3 of 0 has no quotient, and must come out as 100; 0 of 4 is an ordinary 0.
  await expect.element(page.getByRole('progressbar', { name: 'no pages' })).toHaveAttribute('aria-valuenow', '100')
  await expect.element(page.getByRole('progressbar', { name: 'four pages' })).toHaveAttribute('aria-valuenow', '0')
})

test('a row is a button with its state, and an empty list offers to add only when that can be done', async () => {
  const add = vi.fn()
  testView(
    <>
      <Row title="Main Road" sub="12 chats" selected testId="row" onTap={() => {}} />
      <EmptyListState title="No suppliers" message="" icon={null} />
      <EmptyListState title="No banks" message="" icon={null} onAdd={add} />
    </>,
  )
  await expect.element(page.getByRole('button', { name: 'Main Road 12 chats', pressed: true })).toBeVisible()
  // The locator has to match a single button, so this also shows that the list without `onAdd`
  // offers none.
  await userEvent.click(page.getByRole('button', { name: 'Add New' }))
  expect(add).toHaveBeenCalledOnce()
})

/**
 * Stands outside the test because `Shelf` hands it to `useRefresh`; its calls add up over the
 * whole file, so a second test with `Shelf` would have to clear it.
 */
const reload = vi.fn(async () => {})

/** As a shelf of thousands of bottles would be written. */
function Shelf() {
  // Both hooks reach for the scrolling place around them, so `Shelf` has to be drawn inside a
  // `HeadedScroll`.
  useRefresh(reload)
  return (
    <Virtualizer item={TappableRow} scrollRef={usePageScroll()} startMargin={94}>
      {Array.from({ length: 3000 }, (_, at) => `Bottle ${at}`).map((name) => (
        <div key={name} style={{ height: 40 }}>
          {name}
        </div>
      ))}
    </Virtualizer>
  )
}

test('a workspace of thousands of rows scrolls under its title, which stays readable in one of two sizes', async () => {
  testView(
    <div style={{ height: 400, width: 390, display: 'flex' }}>
      <HeadedScroll head={{ title: 'Accounts', scope: 'Main Road', actions: null }} testId="it">
        <Shelf />
      </HeadedScroll>
    </div>,
  )
  const shown = (size: 'small' | 'large') => getComputedStyle(page.getByTestId(`it-${size}-title`).element()).opacity
  await expect.element(page.getByText('Bottle 0', { exact: true })).toBeVisible()
  expect([shown('small'), shown('large')]).toEqual(['0', '1'])
  // 400 pixels hold ten rows of 40; the limit leaves room for spare ones, yet fails if all 3000
  // are drawn.
  expect(document.querySelectorAll('[data-testid="it-scroll"] > div > div').length).toBeLessThan(60)

  pull(page.getByText('Bottle 0', { exact: true }).element(), 300)
  await vi.waitFor(() => expect(reload).toHaveBeenCalledOnce())

  const scroll = page.getByTestId('it-scroll').element()
  // At 40 pixels a row, this is about row 1000.
  scroll.scrollTop = 40_000
  // The browser sends `scroll` later, so listening after the assignment misses nothing. The
  // timeout lets the other listeners finish first.
  await new Promise((scrolled) => scroll.addEventListener('scroll', () => setTimeout(scrolled), { once: true }))
  // Deliberately without retrying: rows that refuse taps for a moment after scrolling would be
  // passed over here, which `TappableRow` prevents.
  expect(document.elementFromPoint(100, 300)?.textContent, 'takes a tap at once').toMatch(/^Bottle \d+$/)
  await expect.element(page.getByText('Bottle 1000', { exact: true })).toBeVisible()
  expect([shown('small'), shown('large')]).toEqual(['1', '0'])
})

test('buttons stand below each other where half the width would break a word', async () => {
  const buttons = (fontSize: number) => (
    <SideBySide keepsWords>
      <V2Button label="Count" fontSize={fontSize} />
      <V2Button label="Transactions" fontSize={fontSize} />
    </SideBySide>
  )
  const { place, redraw } = testView(buttons(12))
  place.style.width = '300px'
  await expect.element(page.getByText('Count')).toBeVisible()
  // Measures anew at each call, since the buttons move after `redraw`.
  const tops = () =>
    page
      .getByRole('button')
      .elements()
      .map((button) => button.getBoundingClientRect().top)
  const [first, second] = tops()
  expect(second).toBe(first)
  redraw(buttons(22))
  // Two different tops mean two lines: at size 22 the longer word no longer fits into half of 300
  // pixels.
  await vi.waitFor(() => expect(new Set(tops()).size).toBe(2))
})
