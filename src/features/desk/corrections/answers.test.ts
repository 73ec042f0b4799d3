/*
 * Runs the review of a chat reply against the test backend, from the check to the accepted image,
 * and tries what must stop it. answered() builds the common start: a question, a reply with the
 * right amount and a review that is ready to be checked. The last test is apart from that and
 * covers only the texts for held sheets.
 */
import { expect, test } from 'vitest'
import { rightAmount } from '#backend/corrections/pictures.ts'
import { correctionBindingKey } from '#data/desk/corrections/bindings.ts'
import { testCorrections } from '#data/desk/corrections/testCorrections.ts'
import { deskAnswers, stillAnswers } from './deskAnswers.ts'
import { ReplyReview } from './reply/ReplyReview.ts'
import { holdReviewTexts } from './sale-date/holdReviewTexts.ts'
import en from './sale-date/texts/en.ts'

async function answered() {
  const phone = await testCorrections('9000000006')
  const { ask, say, read, held, me, app } = phone
  const question = await ask('correction.amount_reply_requested')
  const reply = say(String(rightAmount(String(question.metadata.notice_id), 7)), question)
  const binding = deskAnswers(read(reply), held(), me.id).amount!
  // Reads held() anew at each call, so a message changed later in a test is noticed.
  const stillCurrent = () =>
    stillAnswers({ ...held(), isCurrent: true }, reply.id, me.id, correctionBindingKey(binding))
  const review = new ReplyReview(app, { binding, stillCurrent })
  // The review gets to its first step by itself, some time after it was made.
  await expect.poll(() => review.next).toBe('check')
  return { ...phone, question, reply, review, stillCurrent }
}

test('a page counts only when it was seen, and whatever fails leads back to the check', async () => {
  const { review, order } = await answered()
  await Promise.all([review.check(), review.check()])
  await review.confirm()
  // Makes the image request fail, so the review is held and offers only a reload. After that the
  // check and the confirmation have to be done again.
  await order('fail', { path: '/api/sales/smart-sale/correction-replies', status: 422 })
  await review.loadImage()
  expect([review.status, review.next]).toEqual(['held', 'reload'])
  await review.load()
  expect([review.status, review.next]).toEqual(['ready', 'check'])
  await review.check()
  await review.confirm()
  await review.loadImage()
  expect(review.next).toBeUndefined()
  // Another Blob doesn't count as seen. Only the page object that the review itself holds opens
  // the way to image_confirm.
  review.seePreview(new Blob())
  expect(review.next).toBeUndefined()
  review.seePreview(review.preview!.page)
  expect(review.next).toBe('image_confirm')
  await review.confirmImage()
  expect([review.status, review.next]).toEqual(['accepted', undefined])
})

test.each([
  [
    'the question was asked anew',
    ({ question }) => Object.assign(question.metadata, { row: 7, context_revision: 'b'.repeat(64) }),
  ],
  ['the answer was changed', ({ reply }) => Object.assign(reply, { body: '1' })],
  ['the answer was taken back', ({ reply }) => Object.assign(reply, { hidden: true })],
] satisfies [string, (all: Awaited<ReturnType<typeof answered>>) => unknown][])(
  'a review ends when %s, also while a step runs',
  async (_, change) => {
    const all = await answered()
    const checked = all.review.check()
    // check() has been started but not awaited, so the change falls into the running step.
    change(all)
    await checked
    expect([all.review.status, all.review.next]).toEqual(['changed', undefined])
  },
)

test('what a sheet is held for is told once each, also what this app does not know', () => {
  // Five codes give three texts, since two share the image text and the last two the internal one.
  // The name constructor is inherited by plain objects, so a bare lookup would find something
  // under it.
  const codes = ['quality_A2_held', 'quality_A5_held', 'amount_mismatch', 'xyz', 'constructor']
  expect(holdReviewTexts(en, codes)).toEqual([en.imageReview, en.amountReview, en.internalReview])
  expect(holdReviewTexts(en, undefined)).toEqual([])
})
