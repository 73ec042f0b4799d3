import { declSummary } from '#data/money/day-reports/DeclChatSummary.ts'
import { dayReportNoticeTexts } from '#data/money/day-reports/notices/texts/index.ts'
import type { DrawInMessage, MessageCards } from '#features/chat/chat/screens.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { DeclChatCard } from './screens.ts'

const report: DrawInMessage = (message, { role }, app) => {
  const summary = declSummary(message)
  return (
    summary && {
      card: <DeclChatCard summary={summary} role={role} />,
      title: app.get(Bhasha).of(dayReportNoticeTexts).dayReport,
    }
  )
}

export default { daily_declaration_recorded: report, daily_declaration_reviewed: report } satisfies MessageCards
