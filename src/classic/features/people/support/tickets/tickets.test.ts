/*
 * Drives the states of tickets, replies and call-backs without their screens, against a test
 * backend whose answers are ordered to fail, to come late or to get lost. Time passes only as far
 * as a test moves the clock. The tests look at the states and at what the backend holds, because a
 * thing sent twice would show only there. What a screen would do, such as `follow` or
 * `keepOnLeaving`, a test calls itself.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { SupportDesk } from '#backend/support/SupportDesk.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { SupportTickets } from '#data/people/support/SupportTickets.ts'
import { testLifecycle } from '#platform/lifecycle/testLifecycle.ts'
import { pickSupportFile } from '../attachments/pickSupportFile.tsx'
import { CallbackState } from '../callbacks/CallbackState.ts'
import { NewTicketState } from './NewTicketState.ts'
import { ThreadState } from './ThreadState.ts'

// Vitest lifts this above the imports, so FileToSend gets the stub. What it answers is set before
// each test.
vi.mock('../attachments/pickSupportFile.tsx', () => ({ pickSupportFile: vi.fn() }))

const SALESMAN = '9000000006'
const PATH = '/api/support/tickets'
let phone: ReturnType<typeof testApp<{ lifecycle: ReturnType<typeof testLifecycle> }>>

beforeEach(async () => {
  phone = testApp({ lifecycle: testLifecycle() })
  await signIn(phone, SALESMAN)
  vi.mocked(pickSupportFile).mockResolvedValue(new File(['x'], 'page.jpg', { type: 'image/jpeg' }))
})

// biome-ignore lint/suspicious/noExplicitAny: as JSON
const held = (): any[] => phone.world.holds().support_tickets as any[]

test('a ticket with a photo and no words is opened once, also when the answer is lost', async () => {
  const ticket = new NewTicketState(phone.app)
  await ticket.send()
  expect(ticket.wrong).toBe('Please enter a subject')
  ticket.change({ subject: ' A page ' })
  await ticket.send()
  expect(ticket.wrong).toBe('Describe the issue or attach a file')

  // Two failures, because two tries follow: the one in `pick`, and the one that `ticket.send`
  // makes for a failed file before it goes on. The third, `upload.send` below, gets through.
  await phone.order('fail', { path: '/api/support/uploads', times: 2 })
  await ticket.upload.pick()
  ticket.change({ body: 'See the photo' })
  expect([await ticket.send(), ticket.upload.hasFailed, ticket.attachments]).toEqual([undefined, true, []])
  expect(held().filter(({ subject }) => subject === 'A page')).toEqual([])
  // Without words again, so that the photo alone must be enough.
  ticket.change({ body: '' })
  await ticket.upload.send()
  expect([ticket.upload.hasFailed, ticket.attachments.length]).toEqual([false, 1])

  // The ticket is made, but its answer is lost. `made` must carry its id all the same, and the
  // match with a list of one fails if there are two.
  await phone.order('fail', { path: PATH, method: 'POST', cut: true })
  const made = await ticket.send()
  const ours = held().filter(({ subject }) => subject === 'A page')
  expect(ours).toMatchObject([{ id: made!.id, messages: [{ body: '', attachments: [{ name: 'page.jpg' }] }] }])
})

test('a ticket outlives the app with its photo, and is opened once in whichever window', async () => {
  // Another window of the same app. `ready` is awaited so that the kept draft is back before a
  // test looks at the fields.
  const open = async () => {
    const next = phone.open()
    await next.session.isAuthenticated()
    const ticket = new NewTicketState(next)
    await ticket.entry.ready
    return { ticket, leave: ticket.entry.keepOnLeaving() }
  }
  const first = await open()
  await first.ticket.upload.pick()
  first.ticket.change({ subject: 'A page', body: 'It is', priority: 'high' })
  first.leave()
  const { ticket } = await open()
  expect(ticket).toMatchObject({ subject: 'A page', priority: 'high', attachments: [{ name: 'page.jpg' }] })

  // A refusal must not cost the draft: a window opened afterwards still finds it.
  await phone.order('fail', { path: PATH, method: 'POST', status: 422 })
  await ticket.send()
  await phone.clock.move(500)
  expect((await open()).ticket.body).toBe('It is')
  // Brought back before the ticket goes out, so this window holds the draft and knows nothing of
  // the sending. `later` is opened in the middle of it and finds the entry locked.
  const beside = (await open()).ticket
  await phone.order('delay', { path: PATH, method: 'POST', ms: 1000 })
  const sending = ticket.send()
  await settle()
  const later = (await open()).ticket
  expect([later.subject, later.entry.saving.locked]).toEqual(['A page', true])
  await phone.clock.move(1000)
  await sending
  await later.send()
  // Nor does a window that had brought it back before send it again.
  beside.change({ subject: 'Two pages' })
  await beside.send()
  // Three windows have sent by now. Counted by the body, since one of them has changed the
  // subject.
  expect(held().filter(({ messages }) => messages[0].body === 'It is')).toHaveLength(1)
})

test('a photo that was added in vain isn’t called sent', async () => {
  const ticket = new NewTicketState(phone.app)
  // The promise is wrapped in an object: an async function that returned it bare would wait for it
  // to end, and the clock could never be moved in between.
  const late = async (ms: number) => {
    await phone.order('delay', { path: PATH, method: 'POST', before: true, ms })
    const end = ticket.send()
    await settle()
    return { end }
  }
  ticket.change({ subject: 'A page', body: 'See the photo' })
  // The first sending is held back for 60 s, but the test goes on at 50 s. The second, now with
  // the photo, is held back for 12 s from there, thus until 62 s. Moving the clock to 65 s lets
  // the first arrive before it.
  const first = await late(60_000)
  await phone.clock.move(50_000)
  await first.end
  await ticket.entry.look()
  await ticket.entry.correct()
  await ticket.upload.pick()
  const second = await late(12_000)
  await phone.clock.move(15_000)
  // What came was the first ticket, which had no photo. So `send` gives no ticket, and the photo
  // isn't listed as attached.
  expect([await second.end, ticket.entry.known, ticket.attachments]).toEqual([undefined, 'cameAsFirst', []])
})

test('an answer comes while one writes, and takes nothing of the half-written reply', async () => {
  const [ticket] = (await phone.app.get(SupportTickets).list()).data!
  const { id } = ticket!
  const state = new ThreadState(phone.app, id)
  const stop = state.follow()
  await settle()
  const before = state.thread.value
  expect(before?.messages).toHaveLength(2)
  state.type('Half a')
  // One round of `follow`. It brings nothing new, and `toBe` checks that the very same object is
  // kept, not just an equal one.
  await phone.clock.move(10_000)
  await settle()
  expect(state.thread.value).toBe(before)
  await phone.order('agent', { do: 'ticket', ticket_id: id, body: 'Any news?' })
  await phone.clock.move(10_000)
  await settle()
  // Two messages before and one from the agent make three.
  expect([state.thread.value?.messages.length, state.text]).toEqual([3, 'Half a'])

  // The same words are sent twice: refused first, which keeps the text, then with the answer lost,
  // which must still end as saved. The thread may hold them only once.
  await phone.order('fail', { path: PATH, method: 'POST', status: 400 })
  expect([await state.send(), state.text]).toEqual(['refused', 'Half a'])
  await phone.order('fail', { path: PATH, method: 'POST', cut: true })
  expect([await state.send(), state.text]).toEqual(['saved', ''])
  expect(
    held()
      .find((one) => one.id === id)
      .messages.filter(({ body }: { body: string }) => body === 'Half a'),
  ).toHaveLength(1)

  // Only the message fails here, not the upload. The second try therefore uses the attachment that
  // is already there.
  await phone.order('fail', { path: PATH, method: 'POST', status: 500 })
  await state.upload.pick()
  expect(state.upload.hasFailed).toBe(true)
  await state.upload.send()
  expect(state.upload.file).toBeUndefined()
  expect(state.thread.value?.messages.at(-1)?.attachments).toHaveLength(1)
  stop()
  // Six rounds would fit into the 60 s, so one that is still running would raise the count.
  const asked = phone.sent.length
  await phone.clock.move(60_000)
  expect(phone.sent).toHaveLength(asked)
})

test('an answer that takes longer than the next question is still shown', async () => {
  const [ticket] = (await phone.app.get(SupportTickets).list()).data!
  const state = new ThreadState(phone.app, ticket!.id)
  const stop = state.follow()
  await settle()
  await phone.order('agent', { do: 'ticket', ticket_id: ticket!.id, body: 'Any news?' })
  // An answer takes 15 s, and the rounds are 10 s apart. The question of second 10 is due at 25;
  // the round at 20 must leave it alone. At 10 + 10 + 6 = 26 s the third message is there.
  await phone.order('delay', { path: PATH, ms: 15_000, times: 2 })
  for (const ms of [10_000, 10_000, 6000]) {
    await phone.clock.move(ms)
    await settle()
  }
  expect(state.thread.value?.messages).toHaveLength(3)
  stop()
})

test('a call-back is asked for once, and one like it later is another one', async () => {
  const calls = () => phone.world.holds().support_callbacks as { note: string }[]
  // A new state each time with the same note, and each answer lost. The second must not take the
  // first call-back for its own, so there are two in the end.
  const ask = async () => {
    const state = new CallbackState(phone.app)
    state.change({ note: 'The scanner' })
    await phone.order('fail', { path: '/api/support/callbacks', method: 'POST', cut: true })
    await state.send()
    return state.entry.saving.state
  }
  expect([await ask(), await ask()]).toEqual(['saved', 'saved'])
  expect(calls().filter(({ note }) => note === 'The scanner')).toHaveLength(2)
})

test('a call-back is found, though the server has tidied its number', async () => {
  const state = new CallbackState(phone.app)
  state.change({ note: 'The scanner', mobile: '90000 00006' })
  await phone.order('delay', { path: '/api/support/callbacks', method: 'POST', before: true, ms: 60_000 })
  const end = state.send()
  await settle()
  // At 50 s the sending has ended without an answer; 10 s more and the request, held back for 60
  // s, arrives.
  await phone.clock.move(50_000)
  await end
  await phone.clock.move(10_000)
  const { id } = (phone.world.holds().support_callbacks as { id: string }[]).at(-1)!
  // The number is now written otherwise than it was typed, '+919000000006' for '90000 00006', and
  // `look` must still find the call-back.
  Object.assign(phone.world.get(SupportDesk).callback(id), { user_mobile: '+919000000006' })
  expect([state.entry.saving.state, await state.entry.look()]).toEqual(['unknown', true])
})

test('nobody is promised a call at a time that has passed', async () => {
  const { app, clock } = phone
  const inMinutes = (minutes: number) => new Date(clock.now().getTime() + minutes * 60_000)
  const state = new CallbackState(app)
  const leave = state.entry.keepOnLeaving()
  const soon = inMinutes(30)
  state.choose(soon)
  // The refused choice leaves the earlier one in place.
  state.choose(inMinutes(-5))
  expect([state.time, state.wrong]).toEqual([soon, 'This time has passed. Please choose a later one.'])
  leave()
  await settle()
  const reopen = async () => {
    const next = new CallbackState(app)
    await next.entry.ready
    return next
  }
  const open = await reopen()
  expect(open.time).toEqual(soon)
  // The kept time was 30 minutes ahead. After 40 it is 10 minutes past, so `send` must stop before
  // anything goes out, and `saving` stays idle.
  await clock.move(40 * 60_000)
  await open.send()
  expect([open.wrong, open.entry.saving.state]).toEqual(['This time has passed. Please choose a later one.', 'idle'])
  // A draft brought back now comes without the time that has passed.
  expect((await reopen()).time).toBeUndefined()
})
