/*
 * Lets a person confirm the date of a sheet after the desk has asked about it. `asked` looks
 * through the person's own groups for the question about the job and for the page it replies to,
 * and both routes build on what it finds. Confirming then follows the reply links backwards, from
 * the confirmation to the answer that holds the date, and stores that date under a receipt id.
 */
import type { Context } from 'hono'
import { readIsoDay } from '#core/time/businessDay.ts'
import { refuse } from '../answers.ts'
import { area } from '../area.ts'
import { Chats } from '../chat/Chats.ts'
import type { Message } from '../chat/Group.ts'
import { demoId } from '../demo.ts'
import { Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'
import { Revisions } from './Revisions.ts'

const JOB = '/api/sales/smart-sale/date-confirmations/:job'

/** The dates that were confirmed, by the id of their receipt. */
class ConfirmedDates {
  readonly all = new Map<string, { job_id: string; date: string }>()

  constructor(world: World) {
    world.shows('confirmed_sale_dates', () => [...this.all].map(([id, confirmed]) => ({ id, ...confirmed })))
  }
}

export default area((api, world) => {
  const revisions = world.get(Revisions)
  const confirmed = world.get(ConfirmedDates).all

  /** The sheet whose date the desk has asked for. */
  const asked = (c: Context) => {
    const me = world.who(c)
    const job_id = c.req.param('job') ?? ''
    const isQuestion = (message: Message) =>
      message.message_key === 'sale_date_needs_review' && message.metadata.job_id === job_id
    // The first group that has both the question and its page wins. A question whose page is not
    // found is passed over, and the search goes on.
    for (const group of world.get(Chats).of(me)) {
      const question = group.messages.find(isQuestion)
      const page = question && group.messages.find(({ id }) => id === question.reply_to_id)
      if (!page) continue
      const source = {
        job_id,
        source_message_id: page.id,
        media_id: page.attachments[0]?.media_id,
        source_revision: revisions.of(job_id),
        financial_status: 'blocked',
        original_ocr_date: question.params?.printed_date,
      }
      return { me, group, source, headers: revisions.headers(c, job_id) }
    }
    return refuse(404, 'Nobody has asked for this date')
  }

  api.get(JOB, (c) => {
    const { source, headers } = asked(c)
    const data = {
      ...source,
      state: 'awaiting_source_linked_date_and_separate_confirmation',
      date_evidence: 'original_model_reading_unchanged',
      holds: [],
    }
    return Response.json({ data }, { headers })
  })

  api.post(`${JOB}/confirm/:message`, (c) => {
    const { me, group, source, headers } = asked(c)
    const withId = (id?: string | null) => group.messages.find((message) => message.id === id)
    const confirmation = withId(c.req.param('message')) ?? refuse(404, 'No such message')
    const before = withId(confirmation.reply_to_id)
    // The confirmation may reply to the answer itself or to a system message that replies to the
    // answer. One such message is stepped over, not more.
    const answer = before?.kind === 'system' ? withId(before.reply_to_id) : before
    // A missing answer has no sender and is refused here too, so `answer` exists from here on.
    if (confirmation.sender_id !== me.id || answer?.sender_id !== me.id) refuse(403, 'Somebody else has answered')
    // The day comes first: "05/03/2025" becomes "2025-03-05". Text of another form, such as
    // "5/3/2025" with single digits, goes to `readIsoDay` as it was written.
    const date = readIsoDay(answer.body.trim().replace(/^(\d\d)\/(\d\d)\/(\d{4})$/, '$3-$2-$1'))
    if (!date) refuse(422, 'The answer is no date')
    const { job_id } = source
    // The same confirmation under the same ETag gets the same id, so a repeat overwrites its own
    // entry instead of adding a second one.
    const id = demoId(`date ${confirmation.id} ${headers.ETag}`)
    confirmed.set(id, { job_id, date })
    // Only for the first shop in the list is the recheck completed; for others it is held, with
    // three reasons. The list must not be empty.
    const isClear = group.form.shopId === world.get(Shops).all[0]!.id
    const data = {
      ...source,
      id,
      answer_message_id: answer.id,
      confirmation_message_id: confirmation.id,
      confirmed_business_day: date,
      date_evidence: 'current_authorized_operator_saved_date_and_separate_confirmation',
      state: `date_confirmed_original_guarded_recheck_${isClear ? 'completed' : 'held'}`,
      processing_revision_id: demoId(`recheck ${id}`),
      recheck: { sale_date: date, job_id },
      holds: isClear ? [] : ['page_rows_incomplete', 'quality_A1_held', 'quality_A3_held'],
    }
    return Response.json({ data }, { headers })
  })
})
