/*
 * Reviews an amount that somebody wrote in reply to a question about one row of a page. Each route
 * starts from `reviewed`, which finds the reply and its question in the chat and works out the
 * amount, the verdict and the marked picture anew. Only the confirmations are stored, in one map
 * that the routes share. They come in order: the number first, then the picture of it, and only
 * then is the accepted picture given out.
 */
import type { Context } from 'hono'
import { refuse } from '../answers.ts'
import { area } from '../area.ts'
import { Chats } from '../chat/Chats.ts'
import { demoId } from '../demo.ts'
import type { World } from '../World.ts'
import { amountIn } from './amountIn.ts'
import { digestOf, markedPage, pngAnswer, rightAmount } from './pictures.ts'
import { Revisions } from './Revisions.ts'

const REPLIES = '/api/sales/smart-sale/correction-replies/:reply'

/** What was confirmed, by the id that the same answer under the same revision always gets. */
class AcceptedNumbers {
  readonly all = new Map<string, { reply_id: string; amount: number; isPictureAccepted: boolean }>()

  constructor(world: World) {
    // A function is handed over, so what it yields is the map as it stands when it is called.
    world.shows('correction_evidence', () => [...this.all].map(([id, evidence]) => ({ id, ...evidence })))
  }
}

export default area((api, world) => {
  const revisions = world.get(Revisions)
  const accepted = world.get(AcceptedNumbers).all

  /** Only who wrote the answer may review it. */
  const reviewed = (c: Context) => {
    const me = world.who(c)
    const { group, message: reply } = world.get(Chats).message(c.req.param('reply') ?? '', me)
    if (reply.sender_id !== me.id) refuse(403, 'Somebody else has written this answer')
    const question = group.messages.find(({ id }) => id === reply.reply_to_id)
    // A reply that answers no message of its group finds no question and ends here as well.
    if (question?.message_key !== 'correction.amount_reply_requested') refuse(404, 'Nobody has asked for an amount')
    const { source_message_id, media_id, notice_id, row } = question.metadata
    const headers = revisions.headers(c, reply.id)
    const line = Number(row)
    const amount = amountIn(reply)
    // The evidence id contains the ETag: under another revision it is another id, so an earlier
    // confirmation is not found and the number must be confirmed again.
    return {
      about: { source_message_id, media_id, reply_id: reply.id },
      issue: { code: 'amount_mismatch', line, photo: 1, read_row: line },
      headers,
      amount,
      isRight: amount === rightAmount(String(notice_id), line),
      evidenceId: demoId(`evidence ${reply.id} ${headers.ETag}`),
      picture: markedPage(String(notice_id), line, amount),
    }
  }

  // Refuses until `confirm-evidence` has stored an entry under the current revision. The evidence
  // it returns is the stored object itself, not a copy.
  const withEvidence = (c: Context) => {
    const review = reviewed(c)
    const evidence = accepted.get(review.evidenceId) ?? refuse(422, 'The numbers are not confirmed')
    return { ...review, evidence }
  }

  api.get(REPLIES, (c) => {
    const { about, issue, headers } = reviewed(c)
    return Response.json({ state: 'numeric_preview_only', data: { ...about, issue } }, { headers })
  })

  api.post(`${REPLIES}/preview`, (c) => {
    const { about, issue, headers, isRight } = reviewed(c)
    // A wrong amount is a result here, not an error: the checks say 'failed' and one problem names
    // the line. Only `confirm-evidence` refuses it.
    const data = {
      context: { ...about, issue },
      financial_status: 'not_applied',
      closure_status: 'not_evaluated',
      numeric_checks: isRight ? 'passed' : 'failed',
      problems: isRight ? [] : [{ code: 'amount_mismatch', line: issue.line }],
      problems_truncated: false,
    }
    return Response.json({ state: 'numeric_preview_only', data }, { headers })
  })

  api.post(`${REPLIES}/confirm-evidence`, async (c) => {
    const { about, headers, isRight, amount, evidenceId: id, picture } = reviewed(c)
    if (!isRight) refuse(422, 'The amount is not quantity × rate')
    // A repeated confirmation keeps the first entry. Setting it again would turn an already
    // accepted picture back to false.
    if (!accepted.has(id)) accepted.set(id, { reply_id: about.reply_id, amount, isPictureAccepted: false })
    const data = {
      ...about,
      id,
      derivative_sha256: await digestOf(picture),
      state: 'accepted_numeric_evidence',
      financial_status: 'not_applied',
      closure_status: 'blocked_full_validator_and_day_manifest',
    }
    return Response.json({ data }, { headers })
  })

  api.get(`${REPLIES}/review-preview.png`, (c) => {
    const { headers, picture } = withEvidence(c)
    return pngAnswer(picture, { ...headers, 'X-Correction-State': 'numeric_image_review_preview' })
  })

  api.post(`${REPLIES}/confirm-image-review`, async (c) => {
    const { about, headers, picture, evidence, evidenceId } = withEvidence(c)
    // Changes the entry in the shared map, which is how `accepted-review.png` learns of it. A
    // repeat changes nothing.
    evidence.isPictureAccepted = true
    const data = {
      ...about,
      id: demoId(`picture of ${evidenceId}`),
      receipt_id: evidenceId,
      sha256: await digestOf(picture),
      state: 'accepted_numeric_image_review',
      financial_status: 'not_applied',
      closure_status: 'blocked_full_business_validation',
    }
    return Response.json({ data }, { headers })
  })

  api.get(`${REPLIES}/accepted-review.png`, (c) => {
    const { headers, picture, evidence } = withEvidence(c)
    // The number alone is not enough: an entry begins with the picture unaccepted.
    if (!evidence.isPictureAccepted) refuse(422, 'The picture is not confirmed')
    return pngAnswer(picture, { ...headers, 'X-Correction-State': 'accepted_numeric_image_review' })
  })
})
