/*
 * Draws the photo component in a real browser against a test app and compares what is seen with
 * the requests that were sent. Most of it rests on `shown`, which signs in before the photo is
 * drawn, so that the list of requests holds nothing but those for photos.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { pictureId } from '#backend/media/Pictures.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { testView } from '../testView.tsx'
import { AuthNetworkImage } from './AuthNetworkImage.tsx'

const PERSON = `/api/chat/media/${pictureId('person')}`
const NO_PICTURE = `/api/chat/media/${pictureId('no-picture')}`

/**
 * The first drawing is empty because signing in needs the app that it makes. Were the photo drawn
 * at once, it would be asked for before there is a session.
 */
async function shown(view: React.ReactNode) {
  const { platform, world, order, sent } = testApp()
  const drawn = testView(null, platform)
  await signIn({ app: drawn.app, world }, '9000000006')
  // Emptied in place, so that the list handed to the test is still the one requests are written
  // to.
  sent.length = 0
  drawn.redraw(view)
  return { ...drawn, order, sent }
}

const photos = () => page.getByRole('img', { name: 'Suresh' })

test('many views of one photo ask once and share it, and it goes with the session', async () => {
  const onLoaded = vi.fn()
  const { app, sent } = await shown(
    [1, 2, 3].map((key) => (
      <AuthNetworkImage key={key} url={PERSON} width={80} height={80} alt="Suresh" onLoaded={onLoaded} />
    )),
  )
  await expect.poll(() => photos().elements()).toHaveLength(3)
  // Three pictures with one address between them leave a set of one.
  const addresses = new Set(
    photos()
      .elements()
      .map((photo) => (photo as HTMLImageElement).src),
  )
  expect([addresses.size, sent]).toEqual([1, [`GET ${PERSON}`]])
  await expect.poll(() => onLoaded.mock.calls.length).toBe(3)
  await app.session.clearSession()
  await expect.poll(() => photos().elements()).toHaveLength(0)
  // The old address must be dead too, or the photo could still be read after the session has
  // ended.
  await expect(fetch([...addresses][0]!)).rejects.toThrow()
})

test('a photo that fails can be asked for again: at once in a large box, after a question in a small one', async () => {
  const { order, redraw, sent } = await shown(null)
  await order('fail', { path: PERSON, times: 1 })
  redraw(<AuthNetworkImage key="large" url={PERSON} width={200} height={200} alt="Suresh" />)
  await page.getByTestId('photo-retry').click()
  await expect.element(photos()).toBeVisible()

  // Another key makes React mount a new component, so nothing of the large photo's state is left.
  redraw(<AuthNetworkImage key="small" url={NO_PICTURE} width={60} height={60} alt="Suresh" />)
  await page.getByTestId('photo-retry-ask').click()
  // Drops the request of the first drawing, so that only the one after "yes" is compared.
  sent.length = 0
  await page.getByTestId('photo-retry-yes').click()
  await expect.poll(() => sent).toEqual([`GET ${NO_PICTURE}`])
})

test('what no phone has the memory for says so, and offers no other try', async () => {
  // That is 256 million pixels. The size is only reported here, so the test needs no such picture.
  const pictureSize = async () => ({ width: 16_000, height: 16_000 })
  const { platform, world } = testApp({ fetch: async () => new Response('a picture'), pictureSize })
  const { app, redraw } = testView(null, platform)
  await signIn({ app, world }, '9000000006')
  redraw([200, 60].map((side) => <AuthNetworkImage key={side} url={PERSON} width={side} height={side} />))
  await expect.element(page.getByText('This photo can’t be shown')).toBeVisible()
  await expect.element(page.getByRole('img', { name: 'This photo can’t be shown' })).toBeVisible()
  expect(page.getByRole('button').elements()).toEqual([])
})

test('a photo of another server is asked for by the browser itself, without the sign-in', async () => {
  // Names under `.invalid` never resolve, so the browser's own loading fails and the given error
  // text takes the photo's place.
  const elsewhere = 'https://pictures.invalid/a.jpg?size=2'
  const { place, sent } = await shown(<AuthNetworkImage url={elsewhere} width={200} height={200} error="gone" />)
  await expect.poll(() => place.textContent).toBe('gone')
  expect(sent).toEqual([])
})
