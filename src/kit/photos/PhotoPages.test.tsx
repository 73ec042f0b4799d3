/*
 * Signs a user in, draws the pager in a browser page and hands it longer and shorter lists of
 * keys. The slide that is seen must keep its image element when photos are put before it, and must
 * give way once its own key is gone.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { pictureId, type SceneName } from '#backend/media/Pictures.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { testView } from '../testView.tsx'
import { PhotoPages } from './PhotoPages.tsx'

const addressOf = (name: SceneName) => `/api/chat/media/${pictureId(name)}`

test('the photo that is seen stays as photos come before it, and goes with its own end', async () => {
  const { platform, world } = testApp()
  const drawn = testView(null, platform)
  await signIn({ app: drawn.app, world }, '9000000006')
  const seen: string[] = []
  const show = (...keys: string[]) =>
    drawn.redraw(
      <div style={{ width: 300, height: 400 }}>
        <PhotoPages
          photos={keys.map((key) => addressOf(key.startsWith('p') ? 'person' : 'shop'))}
          keys={keys}
          at={0}
          maxZoom={4}
          onAt={(at, key) => seen.push(`${at} ${key}`)}
          onClose={() => {}}
        />
      </div>,
    )
  const picture = () => page.getByTestId('photo-pages').element().querySelector('.pswp__item[aria-hidden=false] img')
  show('p1', 's1')
  await expect.poll(picture).toBeTruthy()
  const shown = picture()
  // The same address twice: it isn't the address that tells photos apart.
  show('p0', 's0', 'p1', 's1', 'p2')
  await expect.poll(() => seen.at(-1)).toBe('2 p1')
  // Compares the elements themselves, so an image built anew from the same address would fail
  // here.
  expect(picture()).toBe(shown)
  // Without p1, which stood at 2, s1 moves up from 3 to 2 and is the one seen.
  show('p0', 's0', 's1', 'p2')
  await expect.poll(() => seen.at(-1)).toBe('2 s1')
  await expect.poll(picture).not.toBe(shown)
})
