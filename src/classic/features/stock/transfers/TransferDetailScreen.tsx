/*
 * Loads one stock transfer by its id, shows it, and lets a pending one be approved or rejected.
 * The loaded record goes to Transfer, which lays out the facts and hands each line of goods to
 * Item. Decide stands at the foot of the page only while the loaded status is 'pending'. After a
 * decision it calls back to the screen, which tells its opener and loads again, and the buttons
 * leave with the new status.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { ApproveOrReject } from '#classic/kit/forms/ApproveOrReject.tsx'
import { useRejectReason } from '#classic/kit/forms/useRejectReason.ts'
import { Page } from '#classic/kit/layout/Page.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { Load } from '#core/async/Load.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { type StockTransfer, type StockTransferItem, transferDay } from '#data/stock/transfers/StockTransfer.ts'
import { StockTransferService } from '#data/stock/transfers/StockTransferService.ts'
import { transferDecision } from '#data/stock/transfers/transferDecision.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { Card } from '#kit/layout/Card.tsx'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { statusLook } from '#kit/theme/statusLook.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { DetailInput } from './screens.ts'
import { transferTexts } from './texts/index.ts'
import styles from './transfers.module.css'

export default observer(function TransferDetail({ id, onDecided, close }: ScreenProps<DetailInput>) {
  const app = useApp()
  const t = useTexts(transferTexts)
  // The id stands in the list because the load reads it: another id needs another load.
  const detail = useLoad((app) => new Load(app, () => app.get(StockTransferService).getTransfer(id)), [id])
  // The opener's refresh and this page's own run side by side. Decide awaits both, and a failure
  // of either one fails the whole promise.
  const decided = () => Promise.all([onDecided(), detail.load()])
  return (
    <Page
      pad="16px"
      title={t.transferDetail}
      onBack={close}
      bottom={detail.value?.status === 'pending' && <Decide id={id} onDecided={decided} />}
      onRefresh={detail.load}
      testId="transfer-detail"
    >
      <LoadView of={detail} failed={failureText(app.get(Bhasha), detail.failure, t.notFound)}>
        {(transfer) => <Transfer transfer={transfer} />}
      </LoadView>
    </Page>
  )
})

function Transfer({ transfer }: { transfer: StockTransfer }) {
  const t = useTexts(transferTexts)
  const older = useTexts(olderTexts)
  const dates = useDates()
  const { transferRef, status, fromShopName, toShopName, items } = transfer
  // The colours come from the raw status, while the words on the tag depend on it in two ways:
  // 'pending' has a text of this area, any other status is looked up by its own name in the older
  // texts.
  const { ink, fill } = statusLook('stockUpdates', status)
  // Pairs of label and value. A pair with an empty value is dropped when the rows are drawn, so a
  // transfer without notes shows no row for them. The label is also the React key, so no two rows
  // may share one.
  const rows = [
    [older.date, transferDay(transfer, dates)],
    [t.askedBy, transfer.requestedByName],
    [t.approvedBy, transfer.approvedByName],
    [older.notes, transfer.notes],
    [t.rejectReason, transfer.rejectReason],
  ] as const
  // An empty reference or shop name gets a substitute, so no card stands blank. An item without an
  // id takes its position in the list as its key.
  return (
    <div className={styles.cards}>
      <Card pad={14}>
        <div className={styles.tags}>
          <b>{transferRef || t.transfer}</b>
          <Tag label={status === 'pending' ? t.pendingApproval : older[status]} ink={ink} fill={fill} />
        </div>
      </Card>
      <div className={styles.route}>
        <Card>
          <div className={styles.shop}>
            <small>{t.from}</small>
            {fromShopName || '—'}
          </div>
        </Card>
        <span aria-hidden="true">→</span>
        <Card>
          <div className={styles.shop}>
            <small>{t.to}</small>
            {toShopName || '—'}
          </div>
        </Card>
      </div>
      <div>
        {rows.map(([label, value]) => value && <KeyValue key={label} label={label} value={value} labelWidth={110} />)}
      </div>
      <h2 className={styles.title}>{t.itemsCounted(items.length)}</h2>
      {items.map((item, at) => (
        <Item key={item.id || at} item={item} isPending={status === 'pending'} />
      ))}
    </div>
  )
}

function Item({ item, isPending }: { item: StockTransferItem; isPending: boolean }) {
  const t = useTexts(transferTexts)
  const { productName, size, quantity, currentAvailable } = item
  // Only a pending transfer can lack bottles: with 5 asked for and 3 available the line is marked,
  // with 3 and 3 it isn't, and once the transfer is decided no line is marked.
  const isLacking = isPending && currentAvailable < quantity
  // The filter drops an empty size label, so that no dot stands before the number available.
  return (
    <Card pad={12} line={isLacking ? 'var(--orange)' : undefined}>
      <div className={styles.item}>
        <span>
          <b>{productName || '—'}</b>
          <span className={isLacking ? styles.lacking : styles.soft}>
            {[sizeLabel(size), t.available(currentAvailable)].filter(Boolean).join(' · ')}
          </span>
          {isLacking && <span className={styles.lacking}>{t.lacking}</span>}
        </span>
        <span className={styles.quantity}>
          {quantity}
          <small>{t.qty(quantity)}</small>
        </span>
      </div>
    </Card>
  )
}

function Decide({ id, onDecided }: { id: string; onDecided: () => unknown }) {
  const t = useTexts(transferTexts)
  const app = useApp()
  // Made once per mount, so that the state of its saving outlives redraws. It stays bound to the
  // id of the first render.
  const [decision] = useState(() => transferDecision(app, id))
  const askWhy = useRejectReason({ title: t.askReject, label: t.whyReject, testId: 'transfer' })
  const decide = async (end: 'approved' | 'rejected', reason?: string) => {
    app.platform.haptics.medium()
    const decided = await decision.decide(end, reason)
    // Without an outcome there is no message and no reload, and the buttons stay for another try.
    if (!decided) return
    // The message follows the outcome that came back, not the button that was tapped.
    if (decided === 'approved') SnackbarHelper.showSuccess(t.approved)
    else SnackbarHelper.showError(t.rejected)
    await onDecided()
  }
  const reject = async () => {
    const reason = await askWhy()
    // No reason, no rejection: an empty answer ends here and nothing is sent.
    if (reason) await decide('rejected', reason)
  }
  return (
    <PageFoot>
      <ApproveOrReject of={decision.saving} testId="transfer" onApprove={() => decide('approved')} onReject={reject} />
    </PageFoot>
  )
}
