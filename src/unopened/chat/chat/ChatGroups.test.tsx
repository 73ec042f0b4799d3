/*
 * Browser tests of the older chat list for somebody with a single group, where the chat itself
 * takes the place of the list. oneChat signs in, sets the memberships and draws ChatGroups without
 * onBack; the tests go on from the open chat.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { Chats } from '#backend/chat/Chats.ts'
import { People } from '#backend/people/People.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { ChatFirstStore } from '#data/chat/chat/ChatFirstStore.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { testView } from '#kit/testView.tsx'
import ChatGroups from './ChatGroups.tsx'

const EXECUTIVE = '9000000005'

/** Inside a navigation, for somebody who belongs to one group only. */
async function oneChat() {
  // The memberships must be set before the redraw, because ChatGroups starts loading the list as
  // soon as it is mounted.
  const { platform, world, order } = testApp()
  const view = testView(null, platform)
  view.app.get(AuthProvider)
  await signIn({ app: view.app, world }, EXECUTIVE)
  const me = world.get(People).known(EXECUTIVE)
  const { groups } = world.get(Chats)
  for (const group of groups) group.setMember(me, group.form.name === 'Licence papers')
  view.redraw(<ChatGroups />)
  await expect.element(page.getByTestId('older-write')).toBeVisible()
  return { ...view, order }
}

// Compares the field by identity as well as by its text: a chat mounted anew would bring another
// element. The second reload is made to fail with a 503, and the end of the session must still
// take the chat away.
test('the only chat stands in the place of the list, and no reload takes it away from whoever writes', async () => {
  const { app, order, place } = await oneChat()
  const field = page.getByTestId('older-write')
  await field.fill('half written')
  const element = field.element()
  const store = app.get(ChatFirstStore)
  await store.refresh({ force: true })
  await order('fail', { path: '/api/chat/groups', status: 503 })
  await store.refresh({ force: true })
  expect(store.groups.hasFailed).toBe(true)
  expect([field.element() === element, (element as HTMLTextAreaElement).value]).toEqual([true, 'half written'])
  await app.session.clearSession()
  await expect.poll(() => page.getByTestId('older-write').elements()).toHaveLength(0)
  expect(place.textContent).not.toContain('Licence papers')
})

// With the last group gone the list has no single chat to put in its place, so its empty notice
// has to appear.
test('whoever leaves his only group ends at the list', async () => {
  const { place } = await oneChat()
  await page.getByTestId('older-chat-info').click()
  // He runs no shop.
  await expect.element(page.getByTestId('older-mute')).toBeInTheDocument()
  // Checked only after the mute button is there; before the sheet is drawn, a missing rename
  // button would prove nothing.
  expect(page.getByTestId('older-rename').elements()).toHaveLength(0)
  await page.getByTestId('older-leave').click()
  await page.getByTestId('older-leave-yes').click()
  await expect.poll(() => place.querySelector('[data-testid="older-chats"]')?.textContent).toContain('Abhi koi group')
})
