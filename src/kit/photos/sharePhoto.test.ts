/*
 * Follows one slow share across a change of user, with the test clock deciding how far the
 * download has come.
 */
import { expect, test, vi } from 'vitest'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { snacks } from '#kit/stack/snack.ts'
import { sharePhoto } from './sharePhoto.ts'

test('a photo that comes after a sign-out is handed to nobody', async () => {
  const share = vi.fn(async () => 'done' as const)
  const tools = testApp({ share: { share, download: async () => 'done' as const } })
  const { app, world, clock } = tools
  await signIn(tools, '9000000001')
  const [group] = (await world.fetch(new Request('http://localhost/standin/world')).then((all) => all.json())).chat
  const posted = await tools.order('message', { group_id: group.id, from: '9000000003', media: ['page.png'] })
  const { media_id: mediaId, url, name, mime } = posted.json.message.attachments[0]
  await tools.order('delay', { path: url, ms: 2000 })
  // Not awaited yet: it can end only after the clock has been moved below.
  const late = sharePhoto(app, { mediaId, url, name, mime, kind: 'image' }, new Date())
  await settle()
  // At 1000 ms the 600 ms wait for the notice is over, but the 2000 ms answer is still out.
  await clock.move(1000)
  expect(snacks.shown?.text).toBe('Please wait…')
  // The session change itself takes the notice away, before the download ends.
  await signIn(tools, '9000000003')
  expect(snacks.shown).toBeUndefined()
  await clock.move(1000)
  await late
  // The bytes arrive for a session that is over, so neither the share nor an error message
  // follows.
  expect(share).not.toHaveBeenCalled()
  expect(snacks.shown).toBeUndefined()
})
