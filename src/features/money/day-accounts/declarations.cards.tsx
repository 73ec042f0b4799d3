/*
 * Draws the chat card for a day's report, one and the same way when it is recorded and when it is
 * reviewed: the message yields a summary, which `declNow` works out anew with the group before it
 * is drawn.
 */
import { compareStructural, computed } from 'mobx'
import { declSummary } from '#data/money/day-reports/DeclChatSummary.ts'
import { declNow } from '#data/money/day-reports/declNow.ts'
import { dayReportNoticeTexts } from '#data/money/day-reports/notices/texts/index.ts'
import type { DrawInMessage, MessageCards } from '#features/chat/chat/screens.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { DeclChatCard } from './screens.ts'

const report: DrawInMessage = (message, group, app) => {
  const { role } = group
  // Where the message yields no summary, `&&` passes that on, and neither a card nor a title is
  // made.
  const sent = declSummary(message)
  // Through a value of its own: else each new message would draw all reports anew.
  const summary = sent && computed(() => declNow(sent, group), { equals: compareStructural }).get()
  return (
    summary && {
      card: <DeclChatCard summary={summary} role={role} />,
      title: app.get(Bhasha).of(dayReportNoticeTexts).dayReport,
    }
  )
}

export default { daily_declaration_recorded: report, daily_declaration_reviewed: report } satisfies MessageCards
