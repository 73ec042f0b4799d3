/*
 * Shows a day's report in the chat, or the answer to it, from one summary; `reviewed` decides
 * which of the two the title, the test id and the foot line speak of. The heading joins day,
 * version and sender's role, then come the note, the figures if the summary has them, and the
 * chips. `Figures` turns amounts in paise into lines and leaves out those that don't apply.
 * Nothing is loaded or changed here.
 */
import { readRole } from '#core/access/roles.ts'
import { formatPaise } from '#core/money/amountText.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { cashTexts } from '#data/money/cash/texts/index.ts'
import type { DeclChatSummary } from '#data/money/day-reports/DeclChatSummary.ts'
import type { DeclNow } from '#data/money/day-reports/declNow.ts'
import { dayReportNoticeTexts } from '#data/money/day-reports/notices/texts/index.ts'
import { dayReportTexts } from '#data/money/day-reports/texts/index.ts'
import shared from '#kit/theme/shared.module.css'
import { Bhasha } from '#l10n/Bhasha.ts'
import { formatDayLabel } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { roleLabel } from '#l10n/roles/roleLabel.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './DeclChatCard.module.css'
import { DeclChips } from './DeclChips.tsx'

/** A day's report in the chat, or a manager's answer to it. `role`: of whoever reads. */
export default function DeclChatCard({ summary, role }: { summary: DeclNow; role: string }) {
  const app = useApp()
  const bhasha = app.get(Bhasha)
  const t = useTexts(dayReportTexts)
  const notices = useTexts(dayReportNoticeTexts)
  const dates = useTexts(dateTexts)
  // Two roles are in play: `actorRole` comes with the summary and is named in the heading, while
  // the `role` prop is the reader's and goes to the chips, where it words the review state.
  const { declarationId: id, version, reviewed, reviewState, milan, actorRole } = summary
  // The label is reckoned from the server's today, so a wrong date on the phone doesn't shift it.
  const day = formatDayLabel(dates, summary.businessDate as IsoDay, app.get(ServerClock).today)
  // A role that `readRole` doesn't know becomes an empty string, which the filter below drops: the
  // heading then has two parts and a single dot between them, with none left over at the end.
  const who = readRole(actorRole) ? roleLabel(bhasha, actorRole) : ''
  // A report and the answer to it can carry the same id, so the test id needs its ending: version
  // 2 of report `a` gives `v2-hisaab-card-a-v2`, the answer `v2-hisaab-card-a-review`.
  return (
    <div data-testid={`v2-hisaab-card-${id}-${reviewed ? 'review' : `v${version}`}`}>
      <p className={styles.title}>{reviewed ? notices.reviewed : notices.dayReport}</p>
      <p className={shared.soft13}>{[day, notices.sentVersion(version), who].filter(Boolean).join(' · ')}</p>
      {summary.note && (
        <p className={styles.note} data-lines="2">
          {summary.note}
        </p>
      )}
      {summary.figures && <Figures id={id} figures={summary.figures} />}
      <DeclChips
        milan={milan}
        pendingReason={summary.pendingReason}
        review={reviewState}
        replacedBy={summary.replacedBy}
        role={role}
        milanTestId={`v2-hisaab-card-milan-${id}`}
        reviewTestId={`v2-hisaab-card-review-${id}`}
      />
      {!reviewed && <p className={styles.foot}>{t.onlyWritten}</p>}
    </div>
  )
}

/** The whole group reads these figures, so no label says «yours». */
function Figures({ id, figures }: { id: string; figures: NonNullable<DeclChatSummary['figures']> }) {
  // Taken off its object and called alone below, so `configText` must not depend on how it is
  // called.
  const { configText } = useApp().get(Bhasha)
  const t = useTexts(dayReportTexts)
  const cash = useTexts(cashTexts)
  // Missing and zero mean the same for expenses and cash handed over: both default to 0, and the
  // line is left out. For the other optional figures only undefined counts as missing, and a zero
  // is shown. `countedCash` keeps its line either way: undefined reads as not counted, while 0 is
  // a count that found no cash.
  const { expenseTotal = 0, cashExpense, handedOver = 0, netReportedCash, countedCash, pendingHandover } = figures
  return (
    <dl className={styles.lines}>
      <DeclLine label={cash.cashReceived} value={formatPaise(figures.cashReceived)} />
      <DeclLine label={t.digitalTotal} value={formatPaise(figures.digitalTotal)} />
      {expenseTotal > 0 && <DeclLine label={t.expenses} value={formatPaise(expenseTotal)} />}
      {cashExpense !== undefined && <DeclLine label={t.cashExpenses} value={formatPaise(cashExpense)} />}
      {handedOver > 0 && <DeclLine label={cash.cashHandedOver} value={formatPaise(handedOver)} />}
      {netReportedCash !== undefined && (
        <DeclLine label={t.netCash} value={formatPaise(netReportedCash)} testId={`v2-hisaab-card-net-${id}`} />
      )}
      <DeclLine
        label={configText('count.total')}
        value={countedCash === undefined ? cash.notCounted : formatPaise(countedCash)}
        testId={`v2-hisaab-card-counted-${id}`}
      />
      {pendingHandover !== undefined && <DeclLine label={cash.handoverPending} value={formatPaise(pendingHandover)} />}
    </dl>
  )
}

interface DeclLineProps {
  label: string
  value: string
  testId?: string
}

/**
 * A `div` may group a `dt` with its `dd` inside a `dl`, which lets each pair be styled as one
 * line. Without `testId` React leaves the attribute out.
 */
const DeclLine = ({ label, value, testId }: DeclLineProps) => (
  <div className={styles.line}>
    <dt>{label}</dt>
    <dd data-testid={testId}>{value}</dd>
  </div>
)
