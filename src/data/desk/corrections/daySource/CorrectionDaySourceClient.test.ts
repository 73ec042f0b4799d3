/*
 * Runs the day source client against the test backend along its two ways: confirming a reply to
 * the desk's question, and publishing a question about one's own photo. Answers are spoilt one
 * value at a time to show which failure code the client gives. The steps within a test build on
 * each other, since the backend keeps what earlier steps have changed.
 */
import { expect, test } from 'vitest'
import { LAST_NIGHT, NightForms } from '#backend/corrections/NightForms.ts'
import { addDays, businessToday } from '#core/time/businessDay.ts'
import { dayReplyBindingFor } from '../bindings.ts'
import type { CorrectionDayTarget } from '../dayTarget.ts'
import { inside, testCorrections } from '../testCorrections.ts'
import { CorrectionDaySourceClient } from './CorrectionDaySourceClient.ts'

/**
 * Each call of open makes a new client for the same user and group, with no photo allowed yet and
 * nothing remembered from a client before it.
 */
async function manager() {
  const phone = await testCorrections('9000000003')
  const { app, me, group } = phone
  const shopId = group.form.shopId!
  const opening = { userId: me.id, groupId: group.id, shopId, stillCurrent: () => true, isEnabled: () => true }
  return { ...phone, open: () => CorrectionDaySourceClient.open(app, opening) }
}

test('an answer about a figure is confirmed with its photo, and counts as long as the figure is the same', async () => {
  const { open, ask, say, read, me, order, codeWith, world } = await manager()
  const question = await ask('correction.day_source_reply_requested')
  const binding = dayReplyBindingFor(read(say('300', question)), read(question), me.id)!
  const client = await open()
  // The photo's id is right, but nothing has been loaded in this client, so it isn't among the
  // allowed ones yet.
  await expect(client.fetchMedia(binding.mediaId)).rejects.toMatchObject({ code: 'changed' })
  const view = await client.loadForReply(binding)
  expect(view).toMatchObject({ amount: 300, state: 'awaiting_explicit_source_confirmation' })
  expect((await client.fetchMedia(view.mediaId)).type).toMatch(/^image\//)

  const load = () => client.loadForReply(binding)
  // Each case names the expected code, the change made to the answer and the step that reads it.
  // "taken" stands for an answer that was accepted: an amount of 0 passes, while -0.01 and the
  // string '300' don't. A missing target is "unavailable", a target with another field "changed".
  // The revision of 64 b's has the right form, yet isn't the one that was sent with the
  // confirmation.
  const cases: [string, Parameters<typeof codeWith>[0], () => Promise<unknown>][] = [
    ['changed', (json) => (inside(json).amount = -0.01), load],
    ['changed', (json) => (inside(json).amount = '300'), load],
    ['changed', (json) => (inside(json).financial_status = 'changed'), load],
    ['changed', (json) => (inside(json, 'target').field = 'cash_total'), load],
    ['changed', (_, headers) => headers.set('ETag', view.revision), load],
    ['unavailable', (json) => (inside(json).target = null), load],
    ['taken', (json) => (inside(json).amount = 0), load],
    ['changed', (json) => (inside(json).revision = 'b'.repeat(64)), () => client.confirmReply(binding, view)],
    ['unavailable', (json) => (inside(json).receipt_id = '7'), () => client.confirmReply(binding, view)],
  ]
  for (const [code, change, step] of cases) expect(await codeWith(change, step), String(change)).toBe(code)
  const confirmed = await client.confirmReply(binding, view)
  // A new client finds the confirmation on the server, receipt included, and not in any state of
  // the first client.
  expect(await (await open()).loadForReply(binding)).toEqual(confirmed)
  await order('reread', { id: binding.replyId })
  // The view was loaded before the reread, so its revision no longer serves for a confirmation.
  await expect(client.confirmReply(binding, view)).rejects.toMatchObject({ code: 'changed' })

  const wrong = dayReplyBindingFor(read(say('3000', question)), read(question), me.id)!
  const seen = await client.loadForReply(wrong)
  // The reply says 3000 while the record says 300. The client doesn't compare the two itself; it
  // passes on the refusal as "held".
  await expect(client.confirmReply(wrong, seen)).rejects.toMatchObject({ code: 'held' })

  const nights = world.get(NightForms)
  const night = nights.known(LAST_NIGHT)!
  // Now the record itself says 3000. The reply of 300 that was confirmed earlier has to be
  // confirmed anew, as the figure beneath it is another.
  nights.add({ ...night, text: night.text.replace('300', '3000') })
  expect(await client.loadForReply(binding)).toMatchObject({
    amount: 3000,
    state: 'awaiting_explicit_source_confirmation',
  })
  // Reply and record now agree on 3000, but the view was loaded when the record said 300. Its old
  // revision is refused all the same.
  await expect(client.confirmReply(wrong, seen)).rejects.toMatchObject({ code: 'changed' })
})

test('a photo of one’s own is asked about in the group once; a UPI total goes to the desk', async () => {
  const { open, group, me, read, world, clock, codeWith } = await manager()
  const { Chats } = await import('#backend/chat/Chats.ts')
  const { ChatMedia } = await import('#backend/chat/ChatMedia.ts')
  const attachments = [world.get(ChatMedia).drawn(group.id, crypto.randomUUID(), 'night.jpg', 200)]
  const photo = world.get(Chats).post(group, { kind: 'image', sender_id: me.id, attachments })
  const target = (field: CorrectionDayTarget['field']): CorrectionDayTarget => ({
    groupId: group.id,
    businessDay: addDays(businessToday(clock.now()), -1),
    sourceMessageId: photo.id,
    recordKind: 'night',
    recordId: LAST_NIGHT,
    field,
    nightEntry: undefined,
  })
  const client = await open()
  const view = await client.loadForMessage(target('cash_total'), read(photo))
  const before = group.lastSeq
  const asked = await client.publishQuestion(view)
  expect(await client.publishQuestion(view)).toEqual(asked)
  // Two calls with the same view give the same answer and add one message to the group, not two.
  expect([group.lastSeq, group.last?.id]).toEqual([before + 1, asked.questionMessageId])

  const upi = await client.loadForMessage(target('upi_total'), read(photo))
  const publish = () => client.publishQuestion(upi)
  // An answer that says the desk has taken over must not name a notice as well; the all-zero id
  // below counts as none and passes.
  expect(await codeWith((json) => (inside(json).notice_id = photo.id), publish)).toBe('changed')
  const none = '00000000-0000-0000-0000-000000000000'
  expect(await codeWith((json) => (inside(json).notice_id = none), publish)).toBe('taken')
  expect((await client.loadForMessage(target('upi_total'), read(photo))).state).toBe('routed_to_desk')
  // With two attachments it would be open which photo proves the figure, so the target doesn't
  // match the message.
  const two = { ...read(photo), attachments: [...read(photo).attachments, ...read(photo).attachments] }
  await expect(client.loadForMessage(target('cash_total'), two)).rejects.toMatchObject({ code: 'changed' })
})
