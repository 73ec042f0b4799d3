import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { AuditLists } from '#classic/data/stock/audits/AuditLists.ts'
import type { AuditSession, AuditStatus, AuditType } from '#classic/data/stock/audits/AuditSession.ts'
import { hasVariance, totalVariance } from '#classic/data/stock/audits/auditFigures.ts'
import { PhysicalAuditService } from '#classic/data/stock/audits/PhysicalAuditService.ts'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { chooseReportFormat } from '#classic/kit/pick/chooseReportFormat.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { fillOf } from '#classic/kit/theme/tones.ts'
import type { App } from '#core/App.ts'
import { formatDate } from '#core/time/dateText.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { Chip } from '#kit/controls/ChoiceChips.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { DocumentIcon, DownloadIcon, WarningIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { IconBox } from '#kit/layout/IconBox.tsx'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Page } from '#kit/layout/Page.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import { CustomAppBar } from '#kit/layout/TopBar.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { snack, snacks } from '#kit/stack/snack.ts'
import { useApp } from '#l10n/useApp.ts'
import { StatusTag } from './AuditOverview.tsx'
import { auditTypes, beganAt, rupeesOf, signedRupees, varianceTone } from './auditLooks.ts'
import styles from './audits.module.css'
import { showAuditDetails } from './showAuditDetails.tsx'
import { SHOWN_MS } from './startAudit.ts'
import { useAuditList } from './useAuditList.ts'

const TYPES: readonly (readonly [value: AuditType | undefined, label: string])[] = [
  [undefined, 'All Types'],
  ['cash', 'Cash'],
  ['inventory', 'Inventory'],
  ['combined', 'Combined'],
]
const STATUSES: readonly (readonly [value: AuditStatus | undefined, label: string])[] = [
  [undefined, 'All Status'],
  ['completed', 'Completed'],
  ['cancelled', 'Cancelled'],
]
const NOTICE = 'audit-exported'

export default observer(function AuditHistoryScreen({ close }: ScreenProps<object>) {
  const app = useApp()
  const shopId = app.get(ShopSelectionProvider).selectedShop?.id
  const [type, setType] = useState<AuditType>()
  const [status, setStatus] = useState<AuditStatus>()
  const sessions = useAuditList((lists) => lists.sessions({ shopId, type, status }))
  return (
    <Page
      look="older"
      pad="12px 16px 16px"
      top={
        <CustomAppBar
          title="Audit History"
          onBack={() => close()}
          actions={
            <IconButton
              label="Export Report"
              icon={<DownloadIcon width={24} height={24} aria-hidden="true" />}
              testId="audit-export"
              onTap={() => exportReport(app, shopId)}
            />
          }
        />
      }
      onRefresh={app.get(AuditLists).refresh}
      testId="audit-history-page"
    >
      <div className={styles.filters}>
        {TYPES.map(([value, label]) => (
          <Chip
            key={label}
            label={label}
            selected={type === value}
            testId={`audit-type-${value ?? 'all'}`}
            onTap={() => setType(value)}
          />
        ))}
        <i />
        {STATUSES.map(([value, label]) => (
          <Chip
            key={label}
            label={label}
            selected={status === value}
            testId={`audit-status-${value ?? 'all'}`}
            onTap={() => setStatus(value)}
          />
        ))}
      </div>
      <LoadView
        of={sessions}
        icon={<WarningIcon width={48} height={48} color="var(--red-live)" />}
        failed="Error loading history"
        retry="Retry"
        empty={
          <StateView
            look="older"
            icon={<DocumentIcon width={48} height={48} />}
            title="No Audit History"
            text="Completed audits will appear here"
          />
        }
      >
        {(all) =>
          [...Map.groupBy(all, (one) => formatDate(beganAt(one), 'MMMM d, yyyy'))].map(([day, ofDay]) => (
            <section key={day} className={styles.page}>
              <h2>{day}</h2>
              {ofDay.map((one) => (
                <SessionCard key={one.id} session={one} />
              ))}
            </section>
          ))
        }
      </LoadView>
    </Page>
  )
})

function SessionCard({ session }: { session: AuditSession }) {
  const { type, status, completedAt, cashAudit: cash, inventoryAudit: stock, auditorName } = session
  const { label, tone, Icon } = auditTypes[type]
  const sum = totalVariance(session)
  const times = [beganAt(session), completedAt].map((time) => (time ? formatDate(time, 'h:mm a') : 'In Progress'))
  return (
    <Card pad={14} testId={`audit-session-${session.id}`} onTap={() => showAuditDetails(session)}>
      <Row
        inCard
        lead={<IconBox icon={<Icon aria-hidden="true" />} tone={tone} fill={fillOf(tone)} />}
        title={label}
        sub={times.join(' - ')}
        side={<StatusTag status={status} />}
      />
      {status === 'completed' && (
        <div className={styles.figures}>
          {cash && (
            <KeyValue label="Cash Variance" value={signedRupees(cash.variance)} tone={varianceTone(cash.variance)} />
          )}
          {stock && (
            <>
              <KeyValue label="Items Checked" value={stock.itemsChecked} />
              <KeyValue
                label="Variances"
                value={stock.itemsWithVariance}
                tone={varianceTone(stock.itemsWithVariance)}
              />
            </>
          )}
          {auditorName && <KeyValue label="Conducted By" value={auditorName} />}
        </div>
      )}
      {hasVariance(session) && (
        <Strip tone="warn" icon={<WarningIcon width={18} height={18} aria-hidden="true" />}>
          Variance detected: {rupeesOf(Math.abs(sum))} {sum < 0 ? 'short' : 'over'}
        </Strip>
      )}
    </Card>
  )
}

async function exportReport(app: App, shopId: string | undefined): Promise<void> {
  if (!shopId) return SnackbarHelper.showWarning('Please select a shop first', SHOWN_MS)
  const format = await chooseReportFormat(app, 'Export Audit Report', 'audit-export')
  if (!format) return
  SnackbarHelper.showInfo(`Exporting ${format} report...`, SHOWN_MS)
  const isCurrent = app.session.sameAsNow()
  const { data: file, message } = await app.get(PhysicalAuditService).exportReport(format, shopId)
  if (!isCurrent()) return
  if (!file) return SnackbarHelper.showError(message ?? 'Failed to export report', SHOWN_MS)
  const share = async () => {
    const end = await app.platform.share.share({ file, title: 'Audit History' })
    if (end === 'failed') SnackbarHelper.showError('Failed to export report', SHOWN_MS)
  }
  const action = { label: 'Open', onTap: () => void share() }
  snack('Report ready for download', { tone: 'success', look: 'older', stays: true, action, testId: NOTICE })
  // The next person mustn't open this one's report.
  const end = app.session.onChange(() => {
    end()
    if (snacks.shown?.testId === NOTICE) snacks.hide()
  })
}
