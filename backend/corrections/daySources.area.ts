/*
 * Lets users offer a photo of their own as the source of a day's figure, and confirm the amount in
 * an answer to the question that follows. Publishing either routes the figure to the desk or posts
 * a question in the chat; DaySources checks the reply to it, and confirming records the proof.
 * What was published is kept by target and revision, so a repeat posts nothing new.
 */
import type { Context } from 'hono'
import { refuse } from '../answers.ts'
import { area } from '../area.ts'
import { Chats } from '../chat/Chats.ts'
import { demoId } from '../demo.ts'
import { DaySources, type DayTarget } from './DaySources.ts'
import { Revisions } from './Revisions.ts'

const SOURCE =
  '/api/sales/smart-sale/correction-day-sources/:group_id/:business_day/:record_kind/:record_id/:field/:source_message_id'
const REPLY = '/api/sales/smart-sale/correction-day-source-replies/:reply'

/** What became of each reference, by its place and revision. */
class Published {
  readonly all = new Map<string, 'desk' | { notice_id: string; question_message_id: string }>()
}

export default area((api, world) => {
  const sources = world.get(DaySources)
  const revisions = world.get(Revisions)
  const published = world.get(Published).all

  /** The user's own photo, which shall prove a figure. */
  const reference = (c: Context) => {
    const me = world.who(c)
    const target: DayTarget = c.req.param()
    const group = world.get(Chats).group(target.group_id)
    group.of(me)
    const photo = group.messages.find(({ id }) => id === target.source_message_id)
    // A message that isn't found fails here too, as its sender is undefined. The rule of exactly
    // one attachment lets the code below take the first.
    if (photo?.sender_id !== me.id || photo.attachments.length !== 1) refuse(403, 'This is no photo of yours')
    const amount = sources.amountOf(target, group.form.shopId)
    const headers = revisions.headers(c, target.record_id!)
    // The ETag is part of the key: once the record is read anew, the same photo may be published
    // again.
    const key = `${Object.values(target).join('/')} ${headers.ETag}`
    const media_id = photo.attachments[0]!.media_id
    const answer = () => {
      const become = published.get(key)
      const state = become === 'desk' ? 'routed_to_desk' : 'awaiting_source_reply'
      const about = { target, revision: revisions.of(target.record_id!), media_id, amount, state }
      const data = { ...about, financial_status: 'not_changed', ...(become !== 'desk' && become) }
      return Response.json({ data }, { headers })
    }
    return { group, target, key, media_id, amount, answer }
  }

  const publish = (c: Context) => {
    const { group, target, key, media_id, amount, answer } = reference(c)
    if (published.has(key)) return answer()
    // The UPI total gets no question in the chat: it counts as proven for this amount at once.
    if (target.field === 'upi_total') {
      published.set(key, 'desk')
      sources.prove(target, amount)
      return answer()
    }
    const { group_id: _, ...about } = target
    const notice_id = demoId(`question ${key}`)
    const question = world.get(Chats).post(group, {
      kind: 'system',
      message_key: 'correction.day_source_reply_requested',
      body: 'Is din ki rakam batayein',
      reply_to_id: target.source_message_id!,
      metadata: { ...about, kind: 'correction_day_source', financial_status: 'not_changed', notice_id, media_id },
    })
    published.set(key, { notice_id, question_message_id: question.id })
    return answer()
  }

  // The longer path names one expense of the night, and the amount is then that entry's. With
  // entries of 300 and 200, the short path gives 500 for expense_total and the longer one 300 for
  // the first entry.
  for (const path of [SOURCE, `${SOURCE}/night-entry/:night_item_id/:night_entry_id`]) {
    api.get(path, (c) => reference(c).answer())
    api.post(`${path}/publish-question`, publish)
  }

  const replied = (c: Context) => {
    const { headers, data, receiptId: receipt_id } = sources.reply(c)
    const state = receipt_id ? 'confirmed_human_source_association' : 'awaiting_explicit_source_confirmation'
    return Response.json({ data: { ...data, state, ...(receipt_id && { receipt_id }) } }, { headers })
  }

  api.get(REPLY, replied)

  api.post(`${REPLY}/confirm`, (c) => {
    const { reply, data, isRight } = sources.reply(c)
    if (!isRight) refuse(422, 'The answer is another amount')
    sources.confirmed.set(reply.id, demoId(`source confirmed by ${reply.id}`))
    sources.prove(data.target, data.amount)
    // Reads the reply a second time, after the receipt is set, so that the state comes out as
    // confirmed.
    return replied(c)
  })
})
