/*
 * Checks the deletion of an account from the server's answer to what is left on the phone. The
 * first test reads single answers through AccountDeletion; the others drive DeleteAccountState
 * through its confirm sheet and then look at the session, the note and the kept drafts. The page
 * stack and the notes are shared by the whole module, so sayYes counts on no other page being
 * open, and a note is hidden before a second try is judged by it.
 */
import { expect, test, vi } from 'vitest'
import { DraftBox } from '#core/drafts/DraftBox.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { ChatTextDraft } from '#data/chat/chat/ChatTextDraft.ts'
import { AccountDeletion } from '#data/people/account/AccountDeletion.ts'
import { pageStack } from '#kit/stack/PageStack.ts'
import { snacks } from '#kit/stack/snack.ts'
import { testConnectivity } from '#platform/connectivity/testConnectivity.ts'
import { DeleteAccountState } from './DeleteAccountState.ts'

const PATH = '/api/auth/account/delete'

// Each row is status, body, expected kind and expected message. A 200 isn't enough by itself: with
// deleted false it counts as galatMaang. toEqual passes over keys that are undefined, but a
// mayBeDone of true would fail here, so none of these answers may leave the deletion in doubt.
test.each([
  [200, { deleted: true, message: 'Bye' }, 'mitGaya', 'Bye'],
  [200, { data: { deleted: false } }, 'galatMaang', undefined],
  [400, { error: 'No' }, 'galatMaang', undefined],
  [403, { error: 'Ask your owner' }, 'teamKhata', 'Ask your owner'],
  [404, {}, 'abhiNahi', undefined],
  [409, { error: 'You are the only owner' }, 'akelaMalik', 'You are the only owner'],
  [409, {}, 'akelaMalik', undefined],
  [500, { message: 'Later' }, 'serverGalti', 'Later'],
  [500, {}, 'serverGalti', undefined],
])('an answer %i %o is %s', async (status, body, kind, message) => {
  const tools = testApp()
  await signIn(tools, '9000000007')
  await tools.order('fail', { path: PATH, status, body })
  expect(await tools.app.get(AccountDeletion).deleteAccount()).toEqual({ kind, message })
})

/** Says yes as often as he is asked. */
async function sayYes(state: DeleteAccountState) {
  // Both calls come before any answer: isAsking sends the second one back at once, so a single
  // sheet opens.
  const asked = [state.ask(), state.ask()]
  await vi.waitFor(() => expect(pageStack.open).toHaveLength(1))
  // What the sheet is closed with is the answer that confirm gives to ask.
  pageStack.close(pageStack.open[0]!, true)
  await Promise.all(asked)
}

test('the account goes once, with what was his on this phone, and nothing of a colleague’s', async () => {
  const tools = testApp()
  const { app, world, sent } = tools
  const { boxes, secrets } = app.platform
  // Names a photo for each draft, so that the files can be checked along with the entries.
  const drafts = new DraftBox<{ text: string }>(app, 'smart_sale_drafts', {
    read: (json) => ({ text: json.required('text', 'text') }),
    expired: () => false,
    files: ({ text }) => [`page of ${text}`],
  })
  const write = async (phone: string) => {
    await signIn(tools, phone)
    // Read after signing in, as the ids are those of the current session.
    const [tenantId, userId] = [app.session.getTenantId()!, app.session.getUserId()!]
    await new ChatTextDraft(app, { tenantId, userId, groupId: 'group' }).save({ text: phone, clientMsgId: '1' })
    await app.platform.files.write(`page of ${phone}`, 'photo')
    await drafts.save(`${userId}:sale`, { text: phone })
    return { tenantId, userId }
  }
  // The order counts: whoever signs in last is the one whose account gets deleted.
  const colleague = await write('9000000006')
  const me = await write('9000000007')
  const payments = boxes.open('pending_writes')
  await payments.put(`payment.v1|${me.tenantId}|${me.userId}|vendor`, 'mine')
  // His id stands in this key too, but as the one who is paid. The entry belongs to the colleague
  // in the third place, so a plain search for the id would delete too much.
  await payments.put(`payment.v1|${me.tenantId}|${colleague.userId}|${me.userId}`, 'to me')
  await secrets.write(`attempt|${me.tenantId}|${colleague.userId}`, 'his')

  // Forgets the calls of both sign-ins, so that only those from the deletion on are counted.
  sent.length = 0
  await sayYes(new DeleteAccountState(app))
  expect(sent.filter((call) => call === `POST ${PATH}`)).toHaveLength(1)
  expect([app.session.owner, snacks.shown?.testId]).toEqual([undefined, 'khata-mit-gaya'])
  const left = await Promise.all(
    ['chat_text_drafts', 'smart_sale_drafts'].map((name) => boxes.open(name).withPrefix('')),
  )
  // A chat draft lies as two entries, its text and its clientMsgId, and the sale as one JSON text:
  // these three are the colleague's.
  expect(left.flat().map(([, value]) => value)).toEqual(['9000000006', '1', '{"text":"9000000006"}'])
  expect((await app.platform.files.list()).map(({ path }) => path)).toEqual(['page of 9000000006'])
  expect((await payments.withPrefix('')).map(([, value]) => value)).toEqual(['to me'])
  expect(Object.values(await secrets.readAll())).toContain('his')

  const { people, sessions, daily_sales } = world.holds() as {
    people: { id: string; firstName: string; isRemoved: boolean }[]
    sessions: { phone: string }[]
    daily_sales: { createdById: string }[]
  }
  // On the server the person stays, marked as removed, and his sales still carry his id; only his
  // sessions are gone.
  expect(people.find(({ id }) => id === me.userId)).toMatchObject({ firstName: 'Imran', isRemoved: true })
  expect(sessions.some(({ phone }) => phone === '9000000007')).toBe(false)
  expect(daily_sales.some(({ createdById }) => createdById === me.userId)).toBe(true)
})

test('an account whose deletion was done, while its answer got lost, is told as gone at the second try', async () => {
  const tools = testApp()
  const { app, order } = tools
  await signIn(tools, '9000000007')
  const me = { tenantId: app.session.getTenantId()!, userId: app.session.getUserId()! }
  await new ChatTextDraft(app, { ...me, groupId: 'group' }).save({ text: 'Unsent', clientMsgId: '1' })
  // The server does its part, but the answer is cut off. The first try therefore ends with an
  // error and mayBeGone set, and the second one takes an expired session as the lost yes.
  await order('fail', { path: PATH, cut: true })
  const state = new DeleteAccountState(app)
  await sayYes(state)
  // The note checked below has to come from the second try.
  snacks.hide()
  await sayYes(state)
  expect([app.session.owner, snacks.shown?.testId]).toEqual([undefined, 'khata-mit-gaya'])
  // On expiry forgetPerson is started without being awaited, so the drafts may go only after
  // sayYes has returned.
  await vi.waitFor(async () => expect(await app.platform.boxes.open('chat_text_drafts').keys()).toEqual([]))
})

test('whose wish never left the phone keeps his drafts when his session ends for another reason', async () => {
  const connectivity = testConnectivity()
  const tools = testApp({ connectivity })
  const { app, order } = tools
  await signIn(tools, '9000000007')
  const me = { tenantId: app.session.getTenantId()!, userId: app.session.getUserId()! }
  await new ChatTextDraft(app, { ...me, groupId: 'group' }).save({ text: 'Unsent', clientMsgId: '1' })
  // With no network the request can't have reached the server, so mayBeGone stays false and the
  // second try doesn't listen for an expiry.
  connectivity.become('none')
  const state = new DeleteAccountState(app)
  await sayYes(state)
  connectivity.become('wifi')
  await order('sessions/end', { phone: '9000000007' })
  snacks.hide()
  await sayYes(state)
  // He is signed out all the same, but no note claims that the account is gone.
  expect([app.session.owner, snacks.shown?.testId]).toEqual([undefined, undefined])
  expect(await app.platform.boxes.open('chat_text_drafts').keys()).not.toEqual([])
})

test('the only owner stays signed in and reads why', async () => {
  const tools = testApp()
  await signIn(tools, '9000000001')
  const state = new DeleteAccountState(tools.app)
  await sayYes(state)
  // The Refusal ends the run with the server's own words as its error, and leave is never reached.
  expect(state.deletion).toMatchObject({ busy: false, error: expect.stringContaining('only owner') })
  expect(tools.app.session.owner).toBeDefined()
})
