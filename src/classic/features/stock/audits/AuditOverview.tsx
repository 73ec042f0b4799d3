/*
 * Draws the overview tab of shop audits: the audit under way, the schedules still pending,
 * shortcuts for starting each type, and the latest sessions. The two lists come through
 * useAuditList for the given shop, while the running audit is read from the shared ActiveAudit.
 * Starting and continuing are passed up through callbacks, because the parent owns the tabs and
 * has to switch them. Cancelling and opening a past session are handled from here. StatusTag is
 * exported so that the details sheet shows a status with the same words and colours.
 */
import { observer } from 'mobx-react-lite'
import type { CSSProperties, ReactNode } from 'react'
import { QuickActionButton } from '#classic/kit/controls/QuickActionButton.tsx'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { StateView } from '#classic/kit/layout/StateView.tsx'
import { fillOf, inkOf } from '#classic/kit/theme/tones.ts'
import { ActiveAudit } from '#data/stock/audits/ActiveAudit.ts'
import { AuditLists } from '#data/stock/audits/AuditLists.ts'
import { type AuditSchedule, isOverdue, nextDueLabel } from '#data/stock/audits/AuditSchedule.ts'
import type { AuditSession, AuditType } from '#data/stock/audits/AuditSession.ts'
import { hasDifference, totalVariance } from '#data/stock/audits/auditFigures.ts'
import type { StartAuditRequest } from '#data/stock/audits/PhysicalAuditService.ts'
import { olderAuditTexts } from '#data/stock/audits/texts/index.ts'
import { Button } from '#kit/controls/Button.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { CheckedSealIcon, ChecklistIcon, DocumentIcon, NextIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { statusLook } from '#kit/theme/statusLook.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { useNow } from '#l10n/dates/useNow.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { auditTypes, beganAt, signedRupees, varianceTone } from './auditLooks.ts'
import styles from './audits.module.css'
import { showSession } from './showSession.tsx'
import { askToCancel } from './startAudit.ts'
import { auditTexts } from './texts/index.ts'
import { useAuditList } from './useAuditList.ts'

/**
 * Upper limit for the recent list. The cut is made after loading and keeps the order in which the
 * sessions arrive, so the first five are shown.
 */
const RECENT = 5

/**
 * shopId may be undefined while no shop is selected, and it is handed to both lists as it is.
 * onStart takes a complete request, with shop and perhaps schedule, whereas onStartType knows just
 * the type and leaves finding the shop to the parent.
 */
interface Props {
  top: ReactNode
  shopId: string | undefined
  onStart: (request: StartAuditRequest) => unknown
  onStartType: (type: AuditType) => unknown
  onContinue: () => void
}

export const AuditOverview = observer(function AuditOverview({ top, shopId, onStart, onStartType, onContinue }: Props) {
  const t = useTexts(auditTexts)
  // AuditLists.refresh is handed to Page below as a bare function, so it has to keep working when
  // called without its object.
  const app = useApp()
  const pending = useAuditList((lists) => lists.pending(shopId))
  const sessions = useAuditList((lists) => lists.sessions({ shopId }))
  // One moment is shared by all the pending tiles, so they are judged late or not against the same
  // time.
  const now = useNow()
  return (
    <Page pad="16px" top={top} onRefresh={app.get(AuditLists).refresh} testId="audit-overview">
      <div className={styles.page}>
        <Running onContinue={onContinue} />
        <h2>{t.pendingAudits}</h2>
        <LoadView
          of={pending}
          failed={pending.failure && t.notLoadedFor(failureText(app.get(Bhasha), pending.failure))}
          failedTestId="audit-pending-failed"
          isEmptyGood
          empty={<StateView icon={<CheckedSealIcon width={48} />} title={t.allCaughtUp} text={t.noPending} />}
        >
          {(all) =>
            all.map((one) => (
              <PendingTile
                key={one.id}
                schedule={one}
                now={now}
                onTap={() => onStart({ shopId: one.shopId, type: one.type, scheduleId: one.id })}
              />
            ))
          }
        </LoadView>
        <h2>{t.quickActions}</h2>
        <div className={styles.quick}>
          {(['cash', 'inventory', 'combined'] as const).map((type) => {
            // The cash button takes the full label, t.cashAudit, while the other two use the type
            // itself as the text key: t.inventory and t.combined. The texts therefore need entries
            // for both kinds of key.
            const { label, tone, Icon } = auditTypes[type]
            return (
              <QuickActionButton
                key={type}
                label={t[type === 'cash' ? label : type]}
                icon={<Icon />}
                color={tone}
                testId={`audit-quick-${type}`}
                onTap={() => onStartType(type)}
              />
            )
          })}
        </div>
        <h2>{t.recentAudits}</h2>
        <LoadView
          of={sessions}
          failed={sessions.failure && t.notLoadedFor(failureText(app.get(Bhasha), sessions.failure))}
          empty={<StateView icon={<DocumentIcon width={48} />} title={t.noRecent} text={t.startFirst} />}
        >
          {(all) => all.slice(0, RECENT).map((one) => <RecentTile key={one.id} session={one} />)}
        </LoadView>
      </div>
    </Page>
  )
})

/**
 * Shows the audit that is under way, with the ways to continue or cancel it, and draws nothing
 * when there is no session. Being an observer of its own, it can follow isSubmitting for the ring
 * without the lists around it being drawn again.
 */
const Running = observer(function Running({ onContinue }: { onContinue: () => void }) {
  const t = useTexts(auditTexts)
  const common = useTexts(commonTexts)
  const app = useApp()
  const audit = app.get(ActiveAudit)
  if (!audit.session) return null
  // The literal types matter here: without "as const", look and kind would widen to string when
  // spread into the two buttons.
  const shared = { look: 'older', accent: '#fff', kind: 'outlined' } as const
  return (
    <section className={styles.running} data-testid="audit-running">
      <ChecklistIcon width={28} />
      <div>
        <b>{t.auditInProgress}</b>
        <p>
          {t[auditTypes[audit.type].label]}
          <br />
          {audit.session.shopName}
        </p>
      </div>
      {audit.isSubmitting && <Ring size={20} />}
      <SideBySide min={110}>
        <Button
          {...shared}
          label={common.continue}
          icon={<NextIcon />}
          isIconLast
          testId="audit-continue"
          onTap={onContinue}
        />
        <Button {...shared} label={t.cancel} testId="audit-cancel" onTap={() => askToCancel(app, audit)} />
      </SideBySide>
    </section>
  )
})

interface PendingProps {
  schedule: AuditSchedule
  now: Date
  onTap: () => unknown
}

/**
 * One schedule that waits for its audit. A tap starts it with the schedule's own shop and type,
 * and passes the schedule's id along so that the request names what it fulfils.
 */
function PendingTile({ schedule, now, onTap }: PendingProps) {
  const t = useTexts(auditTexts)
  const { label, tone, Icon } = auditTypes[schedule.type]
  const due = useTexts(olderAuditTexts)
  // Lateness decides two things together: the red line around the card, and whether the side shows
  // the overdue tag or the label for the next due time. That label has its own set of texts, which
  // is why two are loaded.
  const isLate = isOverdue(schedule, now)
  return (
    <Card
      pad={14}
      line={isLate ? 'rgb(from var(--red-live) r g b / 50%)' : undefined}
      testId={`audit-pending-${schedule.id}`}
      onTap={onTap}
    >
      <Row
        inCard
        chevron
        lead={<IconBox icon={<Icon />} tone={tone} fill={fillOf(tone)} />}
        title={t[label]}
        sub={schedule.shopName}
        side={
          isLate ? <Tag tone="bad" ink="var(--red-deep)" label={t.capitalOverdue} /> : nextDueLabel(due, schedule, now)
        }
      />
    </Card>
  )
}

/**
 * The status serves as the text key and also picks the look, so a new status needs an entry in
 * auditTexts as well as a look under "audits". Just the status is asked for, so callers needn't
 * have a whole session.
 */
export function StatusTag({ status }: Pick<AuditSession, 'status'>) {
  const t = useTexts(auditTexts)
  const { ink, fill } = statusLook('audits', status)
  return <Tag label={t[status]} ink={inkOf(ink)} fill={fill} />
}

function RecentTile({ session }: { session: AuditSession }) {
  const t = useTexts(auditTexts)
  const dates = useDates()
  // This is the net of cash and stock, which can be 0 although both differ: cash 500 short and
  // bottles worth 500 too much cancel out. So hasDifference decides whether the amount appears,
  // and a net of 0 is passed to varianceTone as 1, which gives "+₹0" in orange instead of green.
  const variance = totalVariance(session)
  return (
    <Card pad={14} testId={`audit-recent-${session.id}`} onTap={() => showSession(session)}>
      <Row
        inCard
        chevron
        lead={
          <i
            className={styles.stripe}
            style={{ '--tone': statusLook('audits', session.status).ink } as CSSProperties}
          />
        }
        title={
          <span className={styles.titled}>
            {t[auditTypes[session.type].label]} <StatusTag status={session.status} />
          </span>
        }
        sub={dates.date(beganAt(session), 'MMM d, yyyy h:mm a')}
        side={
          hasDifference(session) && (
            // What is short here and too much there isn't fine.
            <b style={{ color: varianceTone(variance < 0 ? -1 : 1) }}>{signedRupees(variance)}</b>
          )
        }
      />
    </Card>
  )
}
