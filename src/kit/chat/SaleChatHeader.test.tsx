/*
 * Draws the header in a real browser and narrows the window step by step, checking each time that
 * the long title is not cut and that the subtitle is still visible.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { testView } from '../testView.tsx'
import { SaleChatHeader } from './SaleChatHeader.tsx'

test('a shop’s groups can be told apart on a small phone and with large letters', async () => {
  // The window belongs to the page and outlives the test, so its size is put back even when an
  // expectation fails.
  onTestFinished(() => page.viewport(390, 844))
  const buttons = ['Looks', 'Photos', 'Close'].map((name) => <button key={name} type="button" aria-label={name} />)
  const avatar = <span style={{ flex: 'none', width: 38, height: 38 }} />
  const { place } = testView(
    <SaleChatHeader
      title="Balaji Wines Station Road"
      subtitle="Cash · You, Sunita Agarwal"
      avatar={avatar}
      onBack={() => {}}
      actions={buttons}
    />,
  )
  // The heading may not be there right after the call, and `waitUntil` tries again until the query
  // gives an element.
  const title = await vi.waitUntil(() => place.querySelector('h1'))
  // 390 and 360 points, as they are and with letters of 130 and 150 %.
  for (const width of [390, 360, 300, 277, 260, 240]) {
    // Larger letters are imitated by a narrower window: 390 / 1.3 = 300, 360 / 1.3 ≈ 277, 390 /
    // 1.5 = 260 and 360 / 1.5 = 240.
    await page.viewport(width, 640)
    const isCut = title.scrollHeight > title.clientHeight
    // The width is compared with itself so that a failure tells at which one it happened.
    expect([width, isCut, title.nextElementSibling?.checkVisibility()]).toEqual([width, false, true])
  }
})
