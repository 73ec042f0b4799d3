/*
 * Takes the inline viewer through one long session in a browser: pages drawn near the screen, a
 * link followed, the phone turned, a zoom, then failures and a retry. The steps build on each
 * other, as page 5, reached by the link, is the one that has to stay afterwards.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { typedPdf } from '#backend/chat/typedPdf.ts'
import { testView } from '#kit/testView.tsx'
import { browserClock } from '#platform/clock/browserClock.ts'
import { browserPdf } from '#platform/pdf/browserPdf.ts'
import ChatInlinePdfViewer from './ChatInlinePdfViewer.tsx'

/**
 * Of the 390 pixels, 8 on either side are edge, which leaves pages 374 wide.
 */
const view = (name: string, load: () => Blob) => (
  <div style={{ width: 390, height: 700 }}>
    <ChatInlinePdfViewer sourceKey={name} title={name} loadBytes={async () => load()} onClose={() => {}} />
  </div>
)
const picture = (number: number) => page.getByTestId(`inline-pdf-page-${number}`).element().querySelector('img')

test('pages are drawn as they come near, and the contents lead to them', async () => {
  const pdf = browserPdf()
  const { redraw } = testView(
    view('Rates', () => new Blob([typedPdf('Rates', 100)])),
    { pdf, clock: browserClock() },
  )
  await expect.element(page.getByTestId('inline-pdf-page-count')).toHaveTextContent('1/100')
  await expect.poll(() => picture(1)).toBeTruthy()
  // A page with its gap takes about 537 pixels here, and pages are kept up to one screen below the
  // visible one: with at most 700 pixels of height that ends at page 3.
  expect(page.getByTestId('inline-pdf-page-9').elements()).toHaveLength(0)
  // The line "Page 5": 374 pixels show a page 595 units wide.
  await page.getByTestId('inline-pdf-links-1').click({ position: { x: 60, y: (842 - 655) * (374 / 595) } })
  await expect.element(page.getByTestId('inline-pdf-page-count')).toHaveTextContent('5/100')
  await expect.poll(() => picture(5)).toBeTruthy()
  // The phone is turned: the page before the reader's eyes stays.
  const phone = page.getByTestId('inline-pdf-viewer').element().parentElement!
  phone.style.width = '800px'
  await expect.poll(() => page.getByTestId('inline-pdf-page-5').element().clientWidth).toBe(784)
  await expect.element(page.getByTestId('inline-pdf-page-count')).toHaveTextContent('5/100')
  phone.style.width = '390px'
  await expect.poll(() => page.getByTestId('inline-pdf-page-5').element().clientWidth).toBe(374)
  const held = page.getByTestId('inline-pdf-page-5').element()
  await page.getByTestId('inline-pdf-page-5').dblClick()
  // The second image is the sharper one, which is added only above a zoom of 1.3 and after a short
  // rest.
  await expect.poll(() => page.getByTestId('inline-pdf-page-5').element().querySelectorAll('img').length).toBe(2)
  // The zoom must resize the page's element, not replace it.
  expect(held.isConnected).toBe(true)

  // One page more than the 100 that PdfState allows by default.
  redraw(view('Too long', () => new Blob([typedPdf('Rates', 101)])))
  await expect.element(page.getByRole('alert')).toBeVisible()
  // The first load gives a broken file and later ones a good PDF, so the retry succeeds only if it
  // loads anew.
  const load = vi.fn(() => new Blob([typedPdf('Rates')])).mockReturnValueOnce(new Blob(['%PDF-1.4 broken']))
  redraw(view('Broken', load))
  await expect.poll(() => load.mock.calls.length).toBe(1)
  await page.getByTestId('inline-pdf-retry').click()
  await expect.element(page.getByTestId('inline-pdf-page-count')).toHaveTextContent('1/1')
})
