/*
 * Builds the opening messages of the group in which the desk asks its questions: a greeting, a
 * photographed page, plain questions with some answers, and three source questions about that
 * page. `add` derives time and id from the length of the story so far, so the order of the calls
 * is part of the result. Nothing is posted here; the caller gets the list.
 */
import { addDays, businessToday } from '#core/time/businessDay.ts'
import { resolvedQuestion } from '../corrections/resolvedQuestion.ts'
import { demoId } from '../demo.ts'
import { fullName, type Person } from '../people/People.ts'
import type { ChatMedia } from './ChatMedia.ts'
import { demoMessageId, type NewMessage } from './Group.ts'
import { noticeOf } from './notices.ts'

export const REVIEW_GROUP = demoId('group in which the desk reviews')

/** What the desk asks there beside its source questions, as in a list of its own. */
export const reviewQuestions = [
  { name: 'open', body: 'Kal ki sale mein Mayurgarh 180 ke 6 bottle zyada hain. Kya maal udhaar gaya tha?' },
  { name: 'answered', body: 'Freezer ka kharch ₹1,200 kis din ka hai?', answer: 'Parson ka, bill bhej diya hai' },
  { name: 'resolved', body: 'Panna 3 do baar aaya hai. Kaunsa sahi hai?', answer: 'Doosra wala' },
  { name: 'gone', body: 'Purane register ka panna 41 kiske paas hai?' },
] as const

/** The desk's questions to those who run the shop: about photos, and about the work. */
export function reviewStory(
  groupId: string,
  { owner, manager }: Record<'owner' | 'manager', Person>,
  media: ChatMedia,
  now: Date,
): readonly NewMessage[] {
  const story: NewMessage[] = []
  const add = (message: NewMessage) => {
    // The first message is 900 minutes old and each further one 20 minutes younger, so the tenth
    // and last is 720 minutes old.
    const minutes = 900 - story.length * 20
    story.push({ created_at: new Date(now.getTime() - minutes * 60_000).toISOString(), ...message })
    // Counted after the push, so the first message has number 1. Replies and notices name earlier
    // messages by this id before anything is posted, so the story must be posted in this order.
    return demoMessageId(groupId, story.length)
  }
  const say = (person: Person, body: string, more: NewMessage = {}) =>
    add({ sender_id: person.id, sender_name: fullName(person), body, ...more })

  say(owner, 'Parcha yahin dekhte hain')
  const photo = media.drawn(groupId, demoId(`${groupId} page`), 'page-1.png')
  // The photo must be in the story before the source questions, which carry its message id and
  // media id.
  const source = { messageId: say(manager, '', { kind: 'image', attachments: [photo] }), mediaId: photo.media_id }
  for (const { name, body, ...more } of reviewQuestions) {
    // This question stays in the list of questions but has no message in the group.
    if (name === 'gone') continue
    const asked = add({ kind: 'system', body })
    if ('answer' in more) say(manager, more.answer, { reply_to_id: asked })
  }
  const day = addDays(businessToday(now), -1)
  // The params are laid over those of the notice, so one call can ask for another
  // confirmation_kind while day and page stay the same.
  const ask = (params = {}) =>
    noticeOf('source_confirmation_question', { day, source, id: (name) => demoId(`${groupId} ${name}`) }, params)
  add(resolvedQuestion(ask()))
  add(ask({ confirmation_kind: 'cash_business_date' }))
  add(ask())
  return story
}
