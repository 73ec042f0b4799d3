/*
 * Picks the wording for notices about a shop's stock from the data that comes with each.
 */
import type { Notices } from '#data/chat/chat/notices/Notices.ts'
import { listOfObjects, nonEmptyText } from '#data/chat/chat/notices/NoticeWords.ts'
import { stockNoticeTexts } from './texts/index.ts'

export default {
  shop_stock_not_ready: ({ setup }, { of }) => {
    const t = of(stockNoticeTexts)
    return setup === 'submitted' ? t.pagesAreWithTeam : t.sheetsNotReadYet
  },
  stock_applied: (_, { of }) => of(stockNoticeTexts).stockIsSetUp,
  // A plain register question without a note does not count; if nothing else is listed, there is
  // no text.
  stock_setup_questions: ({ questions }, { of }) =>
    listOfObjects(questions).some(({ issue_code, note }) => issue_code !== 'register_question' || nonEmptyText(note))
      ? of(stockNoticeTexts).stockNotConfirmed
      : undefined,
} satisfies Notices
