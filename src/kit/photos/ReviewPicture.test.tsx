/*
 * Puts a damaged picture and a real one into one scrolling box. The damaged one must be reported
 * as broken, and the real one as seen only after it has been scrolled to.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { testPhoto } from '#core/photos/testPhotos.ts'
import { testView } from '../testView.tsx'
import { ReviewPicture } from './ReviewPicture.tsx'

test('a picture counts as seen once it is painted and on the screen; one that is no picture never does', async () => {
  const onSeen = vi.fn()
  const onBroken = vi.fn()
  const picture = await testPhoto(400, 200, { type: 'image/png' })
  const damaged = new Blob(['no picture'])
  const shared = { label: 'Page', broken: 'Not available', onSeen, onBroken }
  // The spacer of 600 pixels is higher than the box of 500, so the second picture starts out of
  // view.
  testView(
    <div style={{ height: 500, overflow: 'auto' }}>
      <ReviewPicture {...shared} picture={damaged} testId="damaged" />
      <div style={{ height: 600 }} />
      <ReviewPicture {...shared} picture={picture} testId="whole" />
    </div>,
  )
  await expect.element(page.getByText('Not available')).toBeVisible()
  expect(onBroken.mock.calls).toEqual([[damaged]])

  const whole = page.getByTestId('whole')
  // Its ring is gone: it is painted, below the screen.
  await expect.poll(() => whole.element().querySelector('span')).toBeNull()
  expect(onSeen).not.toHaveBeenCalled()
  whole.element().scrollIntoView()
  // Exactly one call, with the real picture: the damaged one was on the screen from the start and
  // still didn't count.
  await expect.poll(() => onSeen.mock.calls).toEqual([[picture]])
})
