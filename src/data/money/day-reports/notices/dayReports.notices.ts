/*
 * Turns two events of a day's report into one dotted line each. A version that isn't a whole
 * number from 1 up gives undefined instead of a line.
 */
import type { Notices } from '#data/chat/chat/notices/Notices.ts'
import { dotted, isWholeFrom } from '#data/chat/chat/notices/NoticeWords.ts'
import { dayReportNoticeTexts } from './texts/index.ts'

export default {
  daily_declaration_recorded: ({ version }, { of }) => {
    const t = of(dayReportNoticeTexts)
    return isWholeFrom(version, 1) ? dotted(t.dayReport, t.sentVersion(version)) : undefined
  },
  daily_declaration_reviewed: ({ version, review_state: state }, { of }) => {
    const t = of(dayReportNoticeTexts)
    // A state other than these two leaves this false, so no line is made.
    const seen = state === 'acknowledged' ? t.seenByManager : state === 'questioned' && t.managerAsked
    return isWholeFrom(version, 1) && seen ? dotted(t.reviewed, seen) : undefined
  },
} satisfies Notices
