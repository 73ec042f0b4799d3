/*
 * Checks `PhotoTile` in a real browser page for three things: that a quick second tap on the cross
 * removes nothing more, that the cross leaves the middle of a small tile free, and that an old
 * thumbnail vanishes as soon as the photo changes. `Photos` is a small list with state of its own
 * for the first check, and the others draw a single tile.
 */
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { testView } from '#kit/testView.tsx'
import { testClock } from '#platform/clock/testClock.ts'
import { PhotoTile } from './PhotoTile.tsx'

function Photos({ keyOf }: { keyOf: (photo: Blob, at: number) => string }) {
  // The texts differ in length, so the sizes 1, 2 and 3 can serve as keys.
  const [photos, set] = useState(() => ['a', 'bb', 'ccc'].map((text) => new Blob([text])))
  return photos.map((photo, at) => (
    <PhotoTile
      key={keyOf(photo, at)}
      photo={photo}
      number={at + 1}
      testId="photo"
      removeTestId={`remove-${at}`}
      onView={() => {}}
      onRemove={() => set(photos.filter((one) => one !== photo))}
    />
  ))
}

// After the first photo goes, a key by size mounts another tile in its place, while a key by index
// keeps the tile and hands it a new photo. The pause has to hold in both cases.
test.each([
  ['the photo', (photo: Blob) => String(photo.size)],
  ['the place', (_: Blob, at: number) => String(at)],
])('a second tap removes no second photo, in a list that knows them by %s', async (_, keyOf) => {
  const clock = testClock()
  testView(<Photos keyOf={keyOf} />, { clock })
  const remove = page.getByTestId('remove-0')
  await remove.click()
  await expect.element(remove).toBeDisabled()
  // The test clock moves only by hand, so the button stays disabled until here. The second click
  // then counts: 3 photos less 2 leave 1.
  await clock.move(700)
  await remove.click()
  await expect.poll(() => page.getByTestId('photo').elements()).toHaveLength(1)
})

test('a tap in the middle of the smallest tile opens the photo, near as the cross is', async () => {
  const onView = vi.fn()
  const tile = {
    photo: new Blob(['a']),
    number: 1,
    testId: 'photo',
    removeTestId: 'remove',
    onRemove: () => {},
    onView,
  }
  testView(
    <ul style={{ display: 'grid', width: 88, height: 88 }}>
      <PhotoTile {...tile} />
    </ul>,
  )
  await page.getByTestId('photo').click()
  expect(onView).toHaveBeenCalledOnce()
})

test('a removed photo is no longer seen while the one that takes its place is made small', async () => {
  const { app, redraw } = testView(null)
  // The first thumbnail comes at once and the second never does, which holds the tile in the
  // moment between two photos.
  vi.spyOn(app.get(PhotoWorker), 'run')
    .mockResolvedValueOnce(new Blob(['small']))
    .mockReturnValue(new Promise(() => {}))
  const show = (photo: Blob) =>
    redraw(<PhotoTile photo={photo} number={1} testId="photo" removeTestId="remove" onView={() => {}} />)
  const picture = page.getByTestId('photo').getByRole('presentation')
  show(new Blob(['a']))
  await expect.element(picture).toBeInTheDocument()
  show(new Blob(['bb']))
  await expect.element(picture).not.toBeInTheDocument()
})
