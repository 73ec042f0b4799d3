/*
 * Runs the list in a real browser with a real TimelineState and checks where it stands when rows
 * come, grow or are looked for. The helper `list` mounts it in a box 600 px high, waits until it
 * stands at its end and hands back probes that read positions from the page. A test then changes
 * the rows through `show`, moves the list by events, by `scrollTop` or through the state, and
 * usually lets it come to rest with `still` before it measures.
 */
import { reaction, when } from 'mobx'
import type { ReactNode } from 'react'
import { expect, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { testView } from '#kit/testView.tsx'
import { browserClock } from '#platform/clock/browserClock.ts'
import type { TimelineRow } from './TimelineRow.ts'
import { TimelineState } from './TimelineState.ts'
import { V2ChatSuchi } from './V2ChatSuchi.tsx'

/**
 * Heights differ from row to row, so a wrong guess of one shows as a shift: row 1 is 77 px, row 2
 * is 114, row 3 is 61. `extra` makes the same key higher, which is how a row grows. The minutes
 * keep even row 300 within one day.
 */
const row = (n: number, extra = 0): TimelineRow => {
  const main = { key: `m-${n}`, child: <p style={{ height: 40 + ((n * 37) % 90) + extra }}>row {n}</p> }
  return { key: main.key, before: [], main, at: new Date(2026, 0, 1, 0, n) }
}
const rows = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, at) => row(from + at))

/**
 * With `isCovered` the first view isn't ready and stays behind its cover until `show` is called,
 * which says ready unless told otherwise. An empty list has a gap of 0 and passes the wait below
 * at once; one with rows has reached its end before the test goes on.
 */
async function list(first: readonly TimelineRow[], isCovered = false) {
  const state = new TimelineState(browserClock(), isCovered)
  const [older, bottom, refresh] = [vi.fn(), vi.fn(), vi.fn(async () => {})]
  const view = (shown: readonly TimelineRow[], isReady: boolean) => (
    <div style={{ height: 600, width: 390, display: 'flex', flexDirection: 'column' }}>
      <V2ChatSuchi
        rows={shown}
        state={state}
        label="Messages"
        onRefresh={refresh}
        onLoadOlder={older}
        onReachedBottom={bottom}
        cover={<p>Waiting</p>}
        isReady={isReady}
      />
    </div>
  )
  const { redraw } = testView(view(first, !isCovered))
  await expect.element(page.getByTestId('v2-chat-suchi')).toBeInTheDocument()
  const place = page.getByTestId('v2-chat-suchi').element() as HTMLElement
  const gap = () => place.scrollHeight - place.clientHeight - place.scrollTop
  // Undefined for a row that isn't in the page, so callers give a fallback that fails their
  // comparison. Without `exact`, row 1 would also match row 10.
  const topOf = (n: number) => page.getByText(`row ${n}`, { exact: true }).query()?.getBoundingClientRect().top
  const still = async () => {
    // No scroll position here is -1, so the first look fails and rest takes two equal readings,
    // one interval apart.
    let before = -1
    await vi.waitFor(
      () => {
        const now = place.scrollTop
        const isStill = now === before
        before = now
        expect(isStill).toBe(true)
      },
      // The list itself counts as moving for 150 ms after its last step.
      { interval: 200 },
    )
  }
  const userScrolls = async (by: number) => {
    // An event sent by script scrolls nothing. It only tells the state that a person is at work;
    // the next line does the moving.
    place.dispatchEvent(new WheelEvent('wheel', { deltaY: by, bubbles: true }))
    place.scrollTop += by
    await still()
  }
  await vi.waitFor(() => expect(gap()).toBeLessThan(1))
  return {
    state,
    older,
    bottom,
    refresh,
    place,
    gap,
    topOf,
    still,
    userScrolls,
    show: (shown: readonly TimelineRow[], isReady = true) => redraw(view(shown, isReady)),
  }
}

test('it opens at its end and stays there, whatever grows or comes', async () => {
  const { gap, show, still, bottom, state } = await list(rows(1, 200))
  // Row 200 keeps its key and goes from 60 px to 360, so the end moves away by 300 px without a
  // new row.
  show([...rows(1, 199), row(200, 300)])
  await still()
  expect(gap()).toBeLessThan(1)
  const left = vi.fn()
  // Hears even a short change of `atBottom` that is back before the last check, which comparing
  // the value at the end would miss.
  onTestFinished(reaction(() => state.atBottom, left))
  show([...rows(1, 199), row(200, 300), row(201)])
  await expect.element(page.getByText('row 201', { exact: true })).toBeVisible()
  await vi.waitFor(() => expect(gap()).toBeLessThan(1))
  expect(page.getByTestId('v2-neeche-jao').query()).toBeNull()
  await vi.waitFor(() => expect(bottom).toHaveBeenCalled())
  expect(left).not.toHaveBeenCalled()
})

// Fifteen seem just as high as the view: then hardly anything moves.
test.each([2, 15, 200])('%s rows that come into an empty list are there, down to the last', async (count) => {
  const { gap, show, still } = await list([])
  show(rows(1, count))
  await still()
  expect(gap()).toBeLessThan(1)
  for (const n of [count - 1, count]) await expect.element(page.getByText(`row ${n}`, { exact: true })).toBeInViewport()
})

test('a card is found where it stands once the older rows have been put in', async () => {
  const { show, state, still } = await list([])
  const card = { key: 'card', child: <p style={{ height: 200 }}>the sheet</p> }
  // The card hangs before row 150 at first and before row 60 later, under the same key. The search
  // must therefore go by where it stands now, not by where it was first seen.
  const above = (n: number, all: readonly TimelineRow[]) =>
    all.map((one) => (one.key === `m-${n}` ? { ...one, before: [card] } : one))
  show(above(150, rows(150, 200)))
  await still()
  // As long as its own day isn't there, it stands before the oldest message.
  show(above(60, rows(1, 200)))
  expect(await state.scrollToPiece('card')).toBe(true)
  await still()
  await expect.element(page.getByText('the sheet')).toBeInViewport()
})

/** As long as a cheap phone takes for it. */
const Slow = ({ children }: { children: ReactNode }) => {
  // Holds the page for 5 ms with each drawing: ten such rows in one go would take 50 ms, about
  // three pictures at 60 a second.
  const end = performance.now() + 5
  while (performance.now() < end);
  return children
}
const slowRow = (row: TimelineRow): TimelineRow => ({
  ...row,
  main: { ...row.main, child: <Slow>{row.main.child}</Slow> },
})

test.each(['its end', 'm-50'])(
  'out of sight it draws few slow rows with each picture, and is seen once it stands at %s',
  async (start) => {
    const { show, place, topOf, gap, state } = await list([], true)
    // The leading 0 makes the first rows count as a step too. Sampling ends by itself once the
    // cover is gone.
    const drawn = [0]
    const count = () => {
      drawn.push(place.querySelectorAll('[data-piece]').length)
      if (place.dataset.covered) requestAnimationFrame(count)
    }
    requestAnimationFrame(count)
    const all = rows(1, 200).map(slowRow)
    const isSought = start !== 'its end'
    // For a sought row the list stays not ready, so that the jump is made behind the cover. Only
    // the second `show` lets it be seen.
    show(all, !isSought)
    if (isSought) {
      await when(() => state.holds(start))
      expect(await state.scrollToPiece(start)).toBe(true)
      expect(place.dataset.covered).toBeDefined()
      show(all)
    }
    await vi.waitFor(() => expect(place.dataset.covered).toBeUndefined())
    expect(page.getByText('Waiting').query()).toBeNull()
    if (isSought) expect(Math.abs(topOf(50)! - place.getBoundingClientRect().top)).toBeLessThan(2)
    else expect(gap()).toBeLessThan(1)
    // Each sample less the one before it: 0, 3, 6, 6 gives 3, 3, 0.
    const steps = drawn.slice(1).map((rows, at) => rows - drawn[at]!)
    expect(Math.max(...steps)).toBeLessThan(5)
    // More than five pieces, with at most four added between two samples, means that the drawing
    // was really spread out. Without this, a list that drew next to nothing would pass.
    expect(Math.max(...drawn)).toBeGreaterThan(5)
  },
)

test('a high row above small ones is seen with them, and a message that comes just then is never empty', async () => {
  const { show, place, gap } = await list([], true)
  const high = (n: number, height: number): TimelineRow => {
    const main = { key: `m-${n}`, child: <p style={{ height, margin: 0 }}>row {n}</p> }
    return { key: main.key, before: [], main }
  }
  // Eight rows of 41 px follow the high one, 328 px in all. With its 320 px that is more than the
  // view's 600, so the upper edge cuts it.
  const all = Array.from({ length: 50 }, (_, at) => high(at, at === 41 ? 320 : 41))
  show(all)
  await vi.waitFor(() => expect(place.dataset.covered).toBeUndefined(), { timeout: 5000 })
  const holes: number[] = []
  const look = () => {
    // A row's element is there before its pieces are, so one without a piece is a blank place. It
    // is counted over 30 pictures, as a gap of a single one would be gone by the end.
    const empty = [...place.querySelectorAll('[class*=row]')].filter((row) => !row.querySelector('[data-piece]'))
    holes.push(empty.length)
    if (holes.length < 30) requestAnimationFrame(look)
  }
  look()
  show([...all, high(50, 41)])
  await vi.waitFor(() => expect(holes).toHaveLength(30))
  expect(Math.max(...holes)).toBe(0)
  await expect.element(page.getByText('row 50', { exact: true })).toBeInViewport()
  expect(gap()).toBeLessThan(1)
})

// None of the three sends a wheel, touch, mouse or key event, so the list learns of them only by
// its scroll position.
test.each<[string, (row: HTMLElement) => void]>([
  ['the focus', (row) => row.focus()],
  ['a screen reader', (row) => row.scrollIntoView({ block: 'start' })],
  ['a search', (row) => row.scrollIntoView({ block: 'center', behavior: 'smooth' })],
])('%s leads away from the end, and rows that come or grow don’t lead back', async (_, lead) => {
  const { place, gap, topOf, show, still, state } = await list(rows(1, 200))
  await still()
  const edge = place.getBoundingClientRect().top
  const all = Array.from({ length: 200 }, (_, at) => at + 1)
  // Rows above the view are put in once the list has come to rest.
  const above = await vi.waitFor(() => {
    // Takes the lowest row that is in the page but more than 200 px above the view. A missing row
    // counts as lying at the edge and is passed over.
    const found = all.findLast((n) => (topOf(n) ?? edge) < edge - 200)
    expect(found).toBeDefined()
    return found!
  })
  const wanted = page.getByText(`row ${above}`, { exact: true })
  const element = wanted.element() as HTMLElement
  // A paragraph takes no focus without it, and the first case would move nothing.
  element.tabIndex = 0
  lead(element)
  await expect.element(page.getByTestId('v2-neeche-jao')).toBeVisible()
  await still()
  const before = topOf(above)!
  expect(before).toBeGreaterThan(edge - 1)
  show([...rows(1, 199), row(200, 300), row(201)])
  await expect.element(page.getByTestId('v2-naye-sandesh')).toHaveTextContent('1')
  await still()
  expect(Math.abs(topOf(above)! - before)).toBeLessThan(2)
  state.neecheChalo()
  await vi.waitFor(() => expect(gap()).toBeLessThan(1))
  show([...rows(1, 199), row(200, 300), row(201), row(202)])
  await expect.element(page.getByText('row 202', { exact: true })).toBeInViewport()
})

test('the way down never lies over the button of a card', async () => {
  const main = {
    key: 'card',
    child: (
      <button type="button" data-look="v2" style={{ width: '100%', height: 48 }}>
        Approve
      </button>
    ),
  }
  const { userScrolls, place } = await list([...rows(1, 8), { key: 'card', before: [], main }, ...rows(9, 14)])
  await userScrolls(-300)
  const { bottom } = place.getBoundingClientRect()
  const end = () => page.getByText('Approve').element().getBoundingClientRect().bottom
  // Puts the button's lower edge 12 px above the list's: from 650 with the list ending at 600, it
  // scrolls by 62, to 588.
  await userScrolls(end() - bottom + 12)
  expect(end()).toBeCloseTo(bottom - 12, 0)
  await expect.element(page.getByTestId('v2-neeche-jao')).toBeInTheDocument()
  await expect.element(page.getByTestId('v2-neeche-jao')).not.toBeVisible()
  // Whether the way down is free is measured once, when it is mounted. Scrolling takes it away and
  // rest brings it back, so it measures anew, now with the button 82 px above the lower edge.
  await userScrolls(70)
  await expect.element(page.getByTestId('v2-neeche-jao')).toBeVisible()
})

test.each([0, 1, 2, 3])(
  'a message sent from far above is shown, though it comes %s frames after the jump',
  async (frames) => {
    const { userScrolls, gap, show, state, still } = await list(rows(1, 200))
    await userScrolls(-3000)
    state.neecheChalo()
    // With 0 the row comes in the same task as the jump, otherwise while the jump may still be
    // under way.
    for (let frame = 0; frame < frames; frame++) await new Promise(requestAnimationFrame)
    show([...rows(1, 200), row(201)])
    await still()
    expect(gap()).toBeLessThan(1)
    expect(state.atBottom).toBe(true)
  },
)

test('who goes to the newest message stays there, though a row grows just as the list comes to rest', async () => {
  const { gap, place, state, still } = await list(rows(1, 200))
  await still()
  place.dispatchEvent(new WheelEvent('wheel', { deltaY: -1, bubbles: true }))
  state.neecheChalo()
  // Changes the page behind React's back, so the list can learn of the new height only by
  // measuring. The end of scrolling is reported in the same task, before any such measurement can
  // arrive.
  page.getByText('row 200', { exact: true }).element().setAttribute('style', 'height: 300px')
  state.scrollEnded()
  await vi.waitFor(() => expect(gap()).toBeLessThan(1))
})

test('what is being read stays in its place while rows come at both ends', async () => {
  const { userScrolls, topOf, show, still } = await list(rows(100, 200))
  await userScrolls(-3000)
  // The first row that begins below 100 px; those not in the page count as -1.
  const seen = Array.from({ length: 101 }, (_, at) => 100 + at).find((n) => (topOf(n) ?? -1) > 100)!
  const before = topOf(seen)!
  show(rows(50, 200))
  await still()
  expect(Math.abs(topOf(seen)! - before)).toBeLessThan(2)
  // Adds 49 older rows and two newer ones at once. Only the newer ones may show in the count.
  show(rows(1, 202))
  await still()
  expect(Math.abs(topOf(seen)! - before)).toBeLessThan(2)
  await expect.element(page.getByTestId('v2-naye-sandesh')).toHaveTextContent('2')
  await page.getByTestId('v2-neeche-jao').click()
  await expect.element(page.getByText('row 202', { exact: true })).toBeVisible()
  await vi.waitFor(() => expect(page.getByTestId('v2-neeche-jao').query()).toBeNull())
})

test('new rows wait below the end while a menu points at one', async () => {
  const { state, show, still, topOf, gap } = await list(rows(1, 50))
  await still()
  const before = topOf(50)
  const goOn = state.pause()
  // Two rows, one after the other, so that the pause must outlast the first. The position is then
  // compared exactly, with no pixel to spare.
  for (const last of [51, 52]) {
    show(rows(1, last))
    await still()
  }
  expect(topOf(50)).toBe(before)
  goOn()
  await vi.waitFor(() => expect(gap()).toBeLessThan(1))
  expect(state.newCount).toBe(0)
})

test('a row that the upper edge cuts grows upwards', async () => {
  const { userScrolls, topOf, show, still, place } = await list(rows(1, 200))
  await userScrolls(-3000)
  const edge = place.getBoundingClientRect().top
  const all = Array.from({ length: 200 }, (_, at) => at + 1)
  // The last row to begin above the edge. The one after it must keep its place, so the added 120
  // px can only go upwards.
  const cut = all.findLast((n) => (topOf(n) ?? edge) < edge)!
  const before = topOf(cut + 1)!
  show(all.map((n) => row(n, n === cut ? 120 : 0)))
  await still()
  expect(Math.abs(topOf(cut + 1)! - before)).toBeLessThan(2)
})

test('what one opens grows below his finger, and doesn’t lead away who goes to its beginning', async () => {
  const { state, topOf, still, place } = await list(rows(1, 200))
  await still()
  const opened = page.getByText('row 200', { exact: true }).element() as HTMLElement
  const grow = async () => {
    for (let frame = 0; frame < 60; frame++) {
      opened.style.height = `${opened.offsetHeight + 50}px`
      await new Promise(requestAnimationFrame)
    }
  }
  // Without this call a list at its end follows what grows there, and the beginning of the row
  // would be pushed up. `grow` adds 50 px in each of 60 pictures, 3000 px in all.
  state.stay()
  const before = topOf(200)!
  await grow()
  expect(Math.abs(topOf(200)! - before)).toBeLessThan(2)
  place.scrollTop = place.scrollHeight
  // Not awaited yet: the jump has to find the beginning of the row while its height is still
  // changing.
  const grown = grow()
  await state.scrollToPiece('m-200')
  await grown
  await still()
  expect(Math.abs(topOf(200)! - place.getBoundingClientRect().top)).toBeLessThan(20)
})

test('pulled down at the oldest row it refreshes, anywhere else it scrolls', async () => {
  const { place, refresh, show } = await list(rows(1, 200))
  const pull = () => {
    const send = (type: string, y?: number) => {
      const touches = y === undefined ? [] : [new Touch({ identifier: 1, target: place, clientX: 100, clientY: y })]
      place.dispatchEvent(new TouchEvent(type, { touches, bubbles: true, cancelable: true }))
    }
    send('touchstart', 100)
    for (const y of [150, 250, 400]) send('touchmove', y)
    send('touchend')
  }
  pull()
  expect(refresh).not.toHaveBeenCalled()
  // These two are 113 and 60 px high, too little to scroll, so the oldest row is at the top and
  // the same pull now counts.
  show(rows(199, 200))
  await vi.waitFor(() => expect(place.scrollTop).toBe(0))
  pull()
  expect(refresh).toHaveBeenCalledTimes(1)
})

test('a finger that stops its flight holds no message, and one that comes after it does', async () => {
  const { place, still } = await list(rows(1, 200))
  await still()
  const touch = (type: string) => place.dispatchEvent(new TouchEvent(type, { bubbles: true }))
  // Tells whether a press reaches a message. The list stops a caught one on its way down, before
  // the listener on the piece hears it: 0 is caught, 1 came through. The pointer must be a touch,
  // since a mouse is never caught.
  const press = () => {
    const pressed = vi.fn()
    const row = place.querySelector('[data-piece]')!
    row.addEventListener('pointerdown', pressed, { once: true })
    row.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true, pointerType: 'touch' }))
    return pressed.mock.calls.length
  }
  touch('touchstart')
  place.scrollTop -= 200
  // The finger is lifted only after the browser has reported the movement; the press that follows
  // falls within the time the list still counts as moving.
  await new Promise((moved) => place.addEventListener('scroll', moved, { once: true }))
  touch('touchend')
  expect(press()).toBe(0)
  await still()
  expect(press()).toBe(1)
})

test.each([
  ['an open', false],
  ['an opening', true],
])('%s list asks for older rows near the top, and when there is too little to scroll', async (_, isCovered) => {
  const { older, show } = await list(rows(1, 2), isCovered)
  // Together 191 px in a view of 600: no scrolling can ever ask for more, so the list must do it
  // unprompted.
  show(rows(1, 2))
  await vi.waitFor(() => expect(older).toHaveBeenCalled())
  show(rows(1, 200))
  await vi.waitFor(() => expect(page.getByText('row 200', { exact: true }).query()).toBeTruthy())
  // Forgets the calls made for the short list, so that the next check is met only by a new one.
  older.mockClear()
  page.getByTestId('v2-chat-suchi').element().scrollTop = 500
  await vi.waitFor(() => expect(older).toHaveBeenCalled())
})

test('keys move it, a jump finds any row, and the day is named while one scrolls', async () => {
  const { state, place, gap } = await list(rows(1, 300))
  // Keys are heeded only when the list itself has the focus, not something inside it.
  place.focus()
  await userEvent.keyboard('{Home}')
  await expect.element(page.getByText('row 1', { exact: true })).toBeVisible()
  await expect.element(page.getByTestId('chat-floating-date')).toHaveAttribute('aria-hidden', 'false')
  await userEvent.keyboard('{End}')
  await vi.waitFor(() => expect(gap()).toBeLessThan(1))
  expect(await state.scrollToPiece('m-150')).toBe(true)
  await expect.element(page.getByText('row 150', { exact: true })).toBeInViewport()
  // No row has this key, and the answer is false rather than a wait without end.
  expect(await state.scrollToPiece('m-999')).toBe(false)
  await expect.element(page.getByTestId('chat-floating-date')).toHaveAttribute('aria-hidden', 'true')
})
