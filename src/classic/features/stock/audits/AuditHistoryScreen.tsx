/*
 * Lists past audits under the day they began, with chips for type and status, and exports a
 * report. The chips set the state that `useAuditList` is asked with, and the sessions it gives
 * feed both the list and the button for more. The export ignores the chips: it asks for a format,
 * fetches the file and offers it in a snack. It follows the app's session throughout, so that a
 * report isn't offered to whoever comes next.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { StateView } from '#classic/kit/layout/StateView.tsx'
import { chooseReportFormat } from '#classic/kit/pick/chooseReportFormat.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { fillOf } from '#classic/kit/theme/tones.ts'
import type { App } from '#core/App.ts'
import type { Shop } from '#data/people/shops/Shop.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { AuditLists } from '#data/stock/audits/AuditLists.ts'
import type { AuditSession, AuditStatus, AuditType } from '#data/stock/audits/AuditSession.ts'
import { PhysicalAuditService } from '#data/stock/audits/PhysicalAuditService.ts'
import { Chip } from '#kit/controls/ChoiceChips.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { DocumentIcon, DownloadIcon, WarningIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { LoadView, MoreButton } from '#kit/layout/LoadView.tsx'
import { Row } from '#kit/layout/Row.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { snack, snacks } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { StatusTag } from './AuditOverview.tsx'
import { auditTypes, beganAt, signedRupees, varianceTone } from './auditLooks.ts'
import styles from './audits.module.css'
import { Difference, showAuditDetails } from './showAuditDetails.tsx'
import { SHOWN_MS } from './startAudit.ts'
import { auditTexts } from './texts/index.ts'
import { useAuditList } from './useAuditList.ts'

/**
 * Undefined means no filter and goes into the request as it is, while its chip uses 'all' as key
 * and test id. The other values are also looked up as texts in `t`, so a new value here needs a
 * text of the same name.
 */
const TYPES = [undefined, 'cash', 'inventory', 'combined'] as const
const STATUSES = [undefined, 'completed', 'cancelled'] as const
/**
 * Identifies the snack of a finished report, so that it can be told from others before it is
 * hidden.
 */
const NOTICE = 'audit-exported'

export default observer(function AuditHistoryScreen({ close }: ScreenProps<object>) {
  const t = useTexts(auditTexts)
  const common = useTexts(commonTexts)
  const older = useTexts(olderTexts)
  const dates = useDates()
  const app = useApp()
  const shop = app.get(ShopSelectionProvider).selectedShop
  // Without a selected shop this is undefined and the list is still asked for, whereas the export
  // stops with a warning.
  const shopId = shop?.id
  const [type, setType] = useState<AuditType>()
  const [status, setStatus] = useState<AuditStatus>()
  const sessions = useAuditList((lists) => lists.sessions({ shopId, type, status }))
  // The sessions are grouped by the worded date, and `Map.groupBy` keeps the order in which the
  // days first turn up. The sections therefore follow the order of the sessions, and the sessions
  // of one day share one section even if they aren't next to each other. The whole list is grouped
  // anew on each drawing.
  return (
    <Page
      pad="12px 16px 16px"
      title={t.history}
      onBack={close}
      actions={
        <IconButton
          label={t.exportReport}
          icon={<DownloadIcon width={24} />}
          testId="audit-export"
          onTap={() => exportReport(app, shop)}
        />
      }
      onRefresh={app.get(AuditLists).refresh}
      testId="audit-history-page"
    >
      <div className={styles.filters}>
        {TYPES.map((value) => (
          <Chip
            key={value ?? 'all'}
            label={t[value ?? 'allTypes']}
            selected={type === value}
            testId={`audit-type-${value ?? 'all'}`}
            onTap={() => setType(value)}
          />
        ))}
        <i />
        {STATUSES.map((value) => (
          <Chip
            key={value ?? 'all'}
            label={t[value ?? 'allStatus']}
            selected={status === value}
            testId={`audit-status-${value ?? 'all'}`}
            onTap={() => setStatus(value)}
          />
        ))}
      </div>
      <LoadView
        of={sessions}
        icon={<WarningIcon width={48} color="var(--red-live)" />}
        failed={t.historyNotLoaded}
        retry={common.retry}
        empty={<StateView icon={<DocumentIcon width={48} />} title={t.noHistory} text={t.historyAppears} />}
      >
        {(all) =>
          [...Map.groupBy(all, (one) => dates.date(beganAt(one), 'MMMM d, yyyy'))].map(([day, ofDay]) => (
            <section key={day} className={styles.page}>
              <h2>{day}</h2>
              {ofDay.map((one) => (
                <SessionCard key={one.id} session={one} />
              ))}
            </section>
          ))
        }
      </LoadView>
      <MoreButton of={sessions} label={older.loadMore} retry={common.retry} testId="audit-history-more" />
    </Page>
  )
})

function SessionCard({ session }: { session: AuditSession }) {
  const t = useTexts(auditTexts)
  const dates = useDates()
  const { type, status, completedAt, cashAudit: cash, inventoryAudit: stock, auditorName } = session
  // Each audit type needs an entry in `auditTypes`; a type without one would throw here and take
  // the card with it.
  const { label, tone, Icon } = auditTypes[type]
  // Start and end go through the same step, and a missing time is replaced by the `noEnd` text. An
  // audit begun at half past nine and not completed shows its start, a dash and that text.
  const times = [beganAt(session), completedAt].map((time) => (time ? dates.date(time, 'h:mm a') : t.noEnd))
  // Figures appear for completed audits only. The cash and stock parts are tested separately, so a
  // session that has both shows both. `Difference` stands outside that condition and is given the
  // session whatever its status.
  return (
    <Card pad={14} testId={`audit-session-${session.id}`} onTap={() => showAuditDetails(session)}>
      <Row
        inCard
        lead={<IconBox icon={<Icon />} tone={tone} fill={fillOf(tone)} />}
        title={t[label]}
        sub={times.join(' - ')}
        side={<StatusTag status={status} />}
      />
      {status === 'completed' && (
        <div className={styles.figures}>
          {cash && (
            <KeyValue label={t.cashVariance} value={signedRupees(cash.variance)} tone={varianceTone(cash.variance)} />
          )}
          {stock && (
            <>
              <KeyValue label={t.itemsChecked} value={stock.itemsChecked} />
              <KeyValue
                label={t.variances}
                value={stock.itemsWithVariance}
                tone={varianceTone(stock.itemsWithVariance)}
              />
            </>
          )}
          {auditorName && <KeyValue label={t.conductedBy} value={auditorName} />}
        </div>
      )}
      <Difference session={session} />
    </Card>
  )
}

/**
 * Takes the shop but neither type nor status, so the report covers more than a filtered list
 * shows, and the title of the format sheet says so. It ends early without a shop, a chosen format,
 * an unchanged session or a file.
 */
async function exportReport(app: App, shop: Pick<Shop, 'id' | 'name'> | undefined): Promise<void> {
  const t = app.get(Bhasha).of(auditTexts)
  const older = app.get(Bhasha).of(olderTexts)
  const common = app.get(Bhasha).of(commonTexts)
  if (!shop) return SnackbarHelper.showWarning(older.chooseShopFirst, SHOWN_MS)
  const format = await chooseReportFormat(
    app,
    // Whatever is chosen on the page.
    `${t.exportAuditReport}: ${t.allAuditsOf(shop.name)}`,
    'audit-export',
  )
  if (!format) return
  SnackbarHelper.showInfo(t.exporting(format), SHOWN_MS)
  // Has to be taken before the request, to compare the session that asked with the one present
  // when the answer arrives. If they differ, the answer is dropped without a word, as the message
  // would reach someone who never asked.
  const isCurrent = app.session.sameAsNow()
  const answer = await app.get(PhysicalAuditService).exportReport(format, shop)
  if (!isCurrent()) return
  const { data: file } = answer
  if (!file) return SnackbarHelper.showError(failureText(app.get(Bhasha), answer, t.notExported), SHOWN_MS)
  // Runs when the snack's button is tapped, which may be long after the export. Only 'failed' is
  // reported; every other end passes silently.
  const share = async () => {
    const end = await app.platform.share.share({ file, title: t.history })
    if (end === 'failed') SnackbarHelper.showError(t.notExported, SHOWN_MS)
  }
  const action = { label: common.open, onTap: () => void share() }
  snack(t.reportReady, { tone: 'success', look: 'older', stays: true, action, testId: NOTICE })
  // The next person mustn't open this one's report.
  const end = app.session.onChange(() => {
    // The listener removes itself at the first change, so none pile up over several exports. This
    // relies on `onChange` not calling back before it returns, because `end` has no value until
    // then.
    end()
    // Another snack may have taken its place by now, and that one has to stay.
    if (snacks.shown?.testId === NOTICE) snacks.hide()
  })
}
