/*
 * Checks what sharing answers for several ways the share sheet can end, and which addresses may
 * leave the app. The browser's own functions are replaced, so that no sheet, download or window
 * opens.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { browserLinks } from './browserLinks.ts'
import { browserShare } from './browserShare.ts'

afterEach(() => vi.restoreAllMocks())

test.each([
  ['the sheet was used', undefined, 'done', 0],
  ['the sheet was closed', 'AbortError', 'cancelled', 0],
  ['the phone had no room for the sheet’s copy', 'AbortError', 'done', 1, 'Share failed'],
  ['the tap was too long ago', 'NotAllowedError', 'done', 1],
  ['another sheet is open', 'InvalidStateError', 'failed', 0],
])('sharing when %s', async (_when, fault, outcome, downloads, message = 'Share canceled') => {
  // A download ends in a click on a link, so these clicks count the downloads.
  const download = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => {})
  const share = async () => {
    if (fault) throw new DOMException(message, fault)
  }
  // Set on `navigator` itself, where restoring the mocks doesn't undo it; each row puts its own in
  // place.
  Object.assign(navigator, { canShare: () => true, share })
  expect(await browserShare.share({ file: new File(['a'], 'report.pdf') })).toBe(outcome)
  expect(download).toHaveBeenCalledTimes(downloads)
})

test('only addresses of the web and of other apps leave ours', () => {
  const open = vi.spyOn(window, 'open').mockReturnValue(null)
  // With a tap at hand, a refusal can come from the address alone.
  vi.spyOn(navigator.userActivation, 'isActive', 'get').mockReturnValue(true)
  for (const address of ['javascript:alert(1)', 'data:text/html,x', 'blob:http://localhost/1', '/inside', '']) {
    expect(browserLinks.open(address)).toBe(false)
  }
  expect(browserLinks.open('https://maps.example/?q=12.9,77.6')).toBe(true)
  expect(open).toHaveBeenCalledExactlyOnceWith('https://maps.example/?q=12.9,77.6', '_blank', 'noopener')
})
