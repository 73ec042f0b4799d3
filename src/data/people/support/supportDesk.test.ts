/*
 * Runs the ticket and call-back classes against the test app, signed in as a salesman. The first
 * test follows a ticket from the list through a reply to its thread, then asks for it as somebody
 * else. The second compares call-backs as the server holds them with what was passed in.
 */
import { expect, test } from 'vitest'
import { newEntryId } from '#core/pending/EntryId.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { SupportCallbacks } from './SupportCallbacks.ts'
import { SupportTickets } from './SupportTickets.ts'

const SALESMAN = '9000000006'

test('a ticket is read with its answers, and nobody reads another one’s', async () => {
  const phone = testApp()
  await signIn(phone, SALESMAN)
  const tickets = phone.app.get(SupportTickets)
  const [answered, resolved] = (await tickets.list()).data!
  expect([answered, resolved]).toMatchObject([
    { status: 'answered', isAnswered: true },
    { status: 'resolved', isAnswered: true },
  ])
  const page = { url: '/api/support/files/1', name: 'page.jpg', isImage: true, mime: 'image/jpeg', size: 9 }
  // The text is empty: an attachment alone makes a reply. It also turns the ticket from answered
  // to open, which the thread read afterwards shows.
  await tickets.reply(answered!.id, '', newEntryId(), [page])
  const thread = (await tickets.thread(answered!.id)).data!
  expect(thread.status).toBe('open')
  expect(thread.messages.at(-1)).toMatchObject({ isFromAgent: false, sender: 'Suresh Yadav', attachments: [page] })

  // The same phone goes on with the next account, so a thread left over from the salesman would
  // show up here instead of a 404.
  await signIn(phone, '9000000007')
  expect((await tickets.thread(answered!.id)).statusCode).toBe(404)
})

test('a call-back without a time names none, and one with a time travels in UTC', async () => {
  const phone = testApp()
  await signIn(phone, SALESMAN)
  const calls = phone.app.get(SupportCallbacks)
  const call = { mobile: '9000000006', reason: 'Sales', note: '' }
  await calls.create({ ...call, time: undefined }, newEntryId())
  await calls.create({ ...call, time: new Date('2026-03-05T10:37:00Z') }, newEntryId())
  // biome-ignore lint/suspicious/noExplicitAny: as JSON
  const held = (phone.world.holds().support_callbacks as any[]).slice(-2)
  // Order counts: the call without a time was made first, so its entry has to be undefined.
  expect(held.map((one) => one.preferred_time)).toEqual([undefined, '2026-03-05T10:37:00.000Z'])
  expect((await calls.list()).data).toHaveLength(2)
})
