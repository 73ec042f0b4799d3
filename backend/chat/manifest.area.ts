/*
 * Lists the photographed papers of a shop's group in parts, dated and undated ones in separate
 * lists with a cursor for each. Messages become papers through paperOf, partOf decides how far
 * each list reaches this time, and `within` cuts out that stretch. A caller goes on by sending
 * back the returned cursors with the same through_seq, so that messages arriving meanwhile don't
 * move the end.
 */
import { readIsoDay } from '#core/time/businessDay.ts'
import { refuse } from '../answers.ts'
import { area } from '../area.ts'
import type { Attachment } from './ChatMedia.ts'
import { Chats } from './Chats.ts'
import { paperOf } from './paperStates.ts'

/**
 * The fields of a paper are typed as unknown, hence the Number() and String() around them below.
 */
type Paper = ReturnType<typeof paperOf>

export default area((api, world) => {
  api.get('/api/chat/groups/:group/photo-manifest', (c) => {
    const group = world.get(Chats).group(c.req.param('group'))
    group.of(world.who(c))
    const { shopId } = group.form
    if (!shopId) refuse(404, 'Only a shop has papers')
    const number = (name: string) => Number(c.req.query(name) ?? 0)
    // A limit of 0 counts as not given and becomes 50, whereas -1 or 101 is refused below.
    const limit = number('limit') || 50
    const day = c.req.query('business_date') ?? ''
    if ((day && !readIsoDay(day)) || !(limit >= 1 && limit <= 100)) refuse(400, 'Invalid query')
    const through = number('through_seq') || group.lastSeq
    const after = number('after_seq')
    const unknownAfter = day ? number('unknown_after_seq') : after
    // `place` picks the state of a paper, so it is counted over all papers of the group before any
    // filter by date; otherwise a paper would change its state with the query.
    const papers = group.messages
      // The desk shows a paper again when it asks about it.
      .filter(({ sender_id }) => sender_id)
      .flatMap((message) => message.attachments.filter(isPaper).map((file) => ({ message, file })))
      .map(({ message, file }, place) => paperOf(message, file, place))
    const dated = papers.filter((paper) => paper.business_date && (!day || covers(paper, day)))
    const unknown = papers.filter((paper) => !paper.business_date)
    // Without a day both lists go through the same messages.
    const [part, unknownPart] = day
      ? [partOf(dated, after, through, limit), partOf(unknown, unknownAfter, through, limit)]
      : [partOf(papers, after, through, limit), partOf(papers, after, through, limit)]
    const within = (list: readonly Paper[], from: number, to: number) =>
      list.filter(({ message_seq }) => Number(message_seq) > from && Number(message_seq) <= to)
    return Response.json({
      contract: 'chat-photo-manifest-v1',
      group_id: group.id,
      shop_id: shopId,
      business_date: day,
      through_seq: through,
      after_seq: after,
      unknown_after_seq: unknownAfter,
      next_after_seq: part,
      unknown_next_after_seq: unknownPart,
      has_more: part < through,
      unknown_has_more: unknownPart < through,
      sources: within(dated, after, part),
      unknown_date_sources: within(unknown, unknownAfter, unknownPart),
    })
  })
})

/** Some suppliers send their bills as PDFs. */
const isPaper = ({ kind, name }: Attachment) => kind === 'image' || name === 'Supplier bill.pdf'

/**
 * ISO days sort as text, so a period from 2024-05-01 to 2024-05-17 covers 2024-05-09. Without a
 * period both ends read "undefined", the first comparison fails and business_date alone decides.
 */
const covers = ({ business_date, business_period_start: start, business_period_end: end }: Paper, day: string) =>
  business_date === day || (String(start) < String(end) && String(start) <= day && day <= String(end))

/** Up to which message the next part reaches: as many messages with papers as were asked for. */
function partOf(papers: readonly Paper[], after: number, through: number, limit: number): number {
  // Counts messages, not papers, so the photos of one message are never split between parts. With
  // papers in 3, 5 and 9, after 0, through 12 and limit 2, it returns 5; the next call finds just
  // 9 and returns 12, which ends has_more.
  const seqs = new Set(papers.map(({ message_seq }) => Number(message_seq)))
  const next = [...seqs].filter((seq) => seq > after && seq <= through)
  return next.length > limit ? next[limit - 1]! : through
}
