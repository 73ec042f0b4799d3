/*
 * Plays an amount correction against the demo backend, from the desk's question to the accepted
 * picture. The helper asks, answers in the chat and opens a client on the binding of the two
 * messages. The tests then run the client's steps, losing or altering single answers on the way,
 * and compare the failure codes.
 */
import { expect, test } from 'vitest'
import { rightAmount } from '#backend/corrections/pictures.ts'
import { correctionBindingFor } from '../bindings.ts'
import { inside, testCorrections } from '../testCorrections.ts'
import { CorrectionReplyClient } from './CorrectionReplyClient.ts'

/**
 * Without an argument the reply carries the amount that the backend holds to be right for row 7 of
 * this very notice.
 */
async function answered(amount?: string) {
  const phone = await testCorrections('9000000006')
  const { ask, say, read, me, app } = phone
  const question = await ask('correction.amount_reply_requested')
  const reply = say(amount ?? String(rightAmount(String(question.metadata.notice_id), 7)), question)
  const binding = correctionBindingFor(read(reply), read(question), me.id)!
  return { ...phone, reply, binding, client: await CorrectionReplyClient.open(app, binding, () => true) }
}

test('a right amount is confirmed once, also when the answer was lost, and then its picture', async () => {
  const { client, order, world, binding, app } = await answered()
  const context = await client.loadContext()
  expect((await client.loadSourceImage()).bytes.length).toBeGreaterThan(1000)
  expect(await client.checkNumbers(context)).toBe(true)
  // The first confirmation loses its answer, so the client cannot know the outcome and the same
  // call has to be repeatable.
  await order('fail', { path: '/api/sales/smart-sale/correction-replies', method: 'POST', cut: true })
  await expect(client.confirmEvidence(context)).rejects.toMatchObject({ code: 'unavailable' })
  const evidence = await client.confirmEvidence(context)
  const preview = await client.loadReviewPreview(context, evidence)
  // The reply's id serves as an evidence id that does not match, so the client refuses the preview
  // before sending anything.
  const older = { ...preview, evidenceId: binding.replyId }
  await expect(client.confirmImageReview(context, evidence, older)).rejects.toMatchObject({ code: 'changed' })
  expect((await client.confirmImageReview(context, evidence, preview)).sha256).toBe(preview.sha256)
  // toMatchObject also compares the length of arrays, so a second record from the repeated
  // confirmation would fail here.
  expect(world.holds().correction_evidence).toMatchObject([{ id: evidence.id, isPictureAccepted: true }])

  await order('reread', { id: binding.replyId })
  await expect(client.confirmEvidence(context)).rejects.toMatchObject({ code: 'changed' })
  const someoneElse = { ...binding, userId: binding.replyId }
  await expect(CorrectionReplyClient.open(app, someoneElse, () => true)).rejects.toMatchObject({ code: 'changed' })
})

test('a wrong amount stays on hold', async () => {
  const { client } = await answered('1')
  const context = await client.loadContext()
  expect(await client.checkNumbers(context)).toBe(false)
  // The client does not remember the failed check; this refusal comes with the answer to the
  // confirmation request.
  await expect(client.confirmEvidence(context)).rejects.toMatchObject({ code: 'held' })
})

test('an answer that says anything else than was asked is never taken', async () => {
  const { client, codeWith } = await answered()
  const context = await client.loadContext()
  const load = () => client.loadContext()
  const confirm = () => client.confirmEvidence(context)
  // Expected code, change to an otherwise good answer, and the step that receives it.
  const cases: [string, Parameters<typeof codeWith>[0], () => Promise<unknown>][] = [
    ['unavailable', (json) => (json.state = 'accepted'), load],
    ['unavailable', (_, headers) => headers.set('ETag', context.etag.toUpperCase()), load],
    ['unavailable', (_, headers) => headers.set('ETag', `W/${context.etag}`), load],
    ['unavailable', (json) => (json.data = []), load],
    ['changed', (json) => (inside(json, 'issue').line = 8), load],
    ['changed', (json) => (inside(json, 'issue').read_row = '7'), load],
    ['changed', (json) => (inside(json).media_id = 'x'), load],
    ['changed', (json) => (inside(json, 'context', 'issue').read_row = 8), () => client.checkNumbers(context)],
    ['unavailable', (json) => (inside(json).financial_status = 'applied'), confirm],
    ['unavailable', (json) => (inside(json).id = '7'), confirm],
  ]
  for (const [code, change, step] of cases) expect(await codeWith(change, step), String(change)).toBe(code)
  // A shortened problem list is no failure, but an empty one then proves nothing, so the check
  // answers false.
  const truncated = await codeWith(
    (json) => (inside(json).problems_truncated = true),
    async () => expect(await client.checkNumbers(context)).toBe(false),
  )
  // codeWith also catches a failed expectation inside the step, so only 'taken' shows that it
  // held.
  expect(truncated).toBe('taken')
})
