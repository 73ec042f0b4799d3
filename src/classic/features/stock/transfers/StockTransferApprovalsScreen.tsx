/*
 * Lists the stock transfers of the selected shop by status, page by page, and leads to the detail
 * of one or to a new request. Each pair of shop and status has its own PagedLoad, which useLoad
 * makes anew when either changes. The chips set the status; a decision in the detail and a sent
 * request come back here and bring the list up to date.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState } from 'react'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { StateView } from '#classic/kit/layout/StateView.tsx'
import type { App } from '#core/App.ts'
import { PagedLoad } from '#core/async/PagedLoad.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import {
  bottleCount,
  lineCount,
  type StockTransfer,
  type StockTransferStatus,
  transferDay,
} from '#data/stock/transfers/StockTransfer.ts'
import { StockTransferService, TRANSFERS } from '#data/stock/transfers/StockTransferService.ts'
import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { AddIcon, SwapIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { LoadView, MoreButton } from '#kit/layout/LoadView.tsx'
import { CustomAppBar } from '#kit/layout/TopBar.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { statusLook } from '#kit/theme/statusLook.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { type ApprovalsInput, stockTransferRequestScreen, transferDetailScreen } from './screens.ts'
import { transferTexts } from './texts/index.ts'
import styles from './transfers.module.css'

/**
 * Each value does two jobs: it is the status asked of the server and the key of the chip's label
 * in olderTexts. `none` is the text key for an empty list of that status.
 */
const CHIPS = [
  { value: 'pending', testId: 'transfers-pending', none: 'nonePending' },
  { value: 'approved', testId: 'transfers-approved', none: 'noneApproved' },
  { value: 'rejected', testId: 'transfers-rejected', none: 'noneRejected' },
] as const

export default observer(function StockTransferApprovals({ focus, close }: ScreenProps<ApprovalsInput>) {
  const t = useTexts(transferTexts)
  const older = useTexts(olderTexts)
  const common = useTexts(commonTexts)
  const { selectedShop, ensureLoaded } = useApp().get(ShopSelectionProvider)
  // `void` drops the promise, since React would take whatever an effect returns for its clean-up
  // function.
  useEffect(() => void ensureLoaded(), [ensureLoaded])
  // Stays undefined while no shop is selected; the list is asked for all the same, without a shop,
  // and again once there is one.
  const shopId = selectedShop?.id
  const [status, show] = useState<(typeof CHIPS)[number]['value']>('pending')
  const transfers = useLoad((app) => transfersOf(app, shopId, status), [shopId, status])
  // The detail may be open before the shop is known, and with the shop the list is another one.
  const shown = useRef(transfers)
  useEffect(() => {
    shown.current = transfers
  }, [transfers])
  // onDecided goes through the ref, so it loads the list on view when the decision falls. Calling
  // transfers.load here would bind it to the list of the render in which the detail was opened.
  const showDetail = (id: string) => open(transferDetailScreen, { id, onDecided: () => shown.current.load() })
  // biome-ignore lint/correctness/useExhaustiveDependencies: once, as the page opens
  useEffect(() => {
    // An id handed in as focus opens its detail on top of the list, without waiting for the list
    // to load.
    if (focus) void showDetail(focus)
  }, [focus])
  const ask = async () => {
    // The request screen closes with true once it has sent; any falsy answer leaves the list
    // alone. From the approved chip this switches to pending, which makes a new load. On pending
    // already, setting the same status would change nothing, so showStatus loads the list
    // directly.
    if (await open(stockTransferRequestScreen)) await showStatus('pending')
  }
  /** The chosen one loads anew. */
  const showStatus = (wanted: typeof status) => (wanted === status ? transfers.load() : show(wanted))
  const chips = CHIPS.map((chip) => ({ ...chip, label: older[chip.value] }))
  // The `!` rests on status being typed as one of the values in CHIPS, so find always has a hit.
  const none = CHIPS.find(({ value }) => value === status)!.none
  const top = (
    <CustomAppBar
      title={t.stockTransfers}
      onBack={close}
      actions={<IconButton label={t.newTransfer} icon={<AddIcon width={24} />} testId="transfers-new" onTap={ask} />}
      below={<ChoiceChips scroll items={chips} value={status} label={older.status} onPick={showStatus} />}
    />
  )
  const swap = <SwapIcon width={48} />
  return (
    <Page pad="12px 16px 24px" top={top} onRefresh={transfers.load} testId="transfer-approvals">
      <LoadView
        of={transfers}
        empty={<StateView icon={swap} text={t[none]} />}
        failed={t.notLoaded}
        saysWhy
        icon={swap}
        retry={common.retry}
      >
        {(all) => (
          <div className={styles.cards}>
            {all.map((one) => (
              <TransferCard key={one.id} transfer={one} onTap={() => showDetail(one.id)} />
            ))}
          </div>
        )}
      </LoadView>
      <MoreButton of={transfers} label={older.loadMore} retry={common.retry} testId="transfers-more" />
    </Page>
  )
})

/**
 * Makes the load for one shop and one status. The last function tells PagedLoad how to know a
 * transfer, by its id.
 */
function transfersOf(app: App, shopId: string | undefined, status: StockTransferStatus): PagedLoad<StockTransfer> {
  return new PagedLoad(
    app,
    async (from = 0) => {
      const answer = await app.get(StockTransferService).getTransfers(shopId, status, from)
      const { success, data } = answer
      // A failed answer, or one without data, is passed on whole, so the load keeps the reason for
      // saysWhy to show.
      if (!success || !data) return answer
      // A page shorter than TRANSFERS is the last one. If TRANSFERS were 20, 20 rows from 0 would
      // give 20 as the next start, and 7 rows from there would end the list. When the last page
      // happens to be full, one more call comes back empty and ends it.
      return { items: data, next: data.length < TRANSFERS ? undefined : from + TRANSFERS }
    },
    ({ id }) => id,
  )
}

function TransferCard({ transfer, onTap }: { transfer: StockTransfer; onTap: () => unknown }) {
  const t = useTexts(transferTexts)
  const older = useTexts(olderTexts)
  const dates = useDates()
  const { id, fromShopName, toShopName, transferRef, status, requestedByName } = transfer
  // Ink and fill depend on the status alone and are shared by the icon box and the status tag.
  const { ink, fill } = statusLook('stockUpdates', status)
  // The dash stands in for an empty shop name too, as `||` is used and not `??`. Only a pending
  // transfer gets the orange line.
  return (
    <Card
      pad={14}
      line={status === 'pending' ? 'var(--orange)' : undefined}
      testId={`transfer-card-${id}`}
      onTap={onTap}
    >
      <span className={styles.tappable}>
        <span className={styles.head}>
          <IconBox icon={<SwapIcon />} tone={ink} fill={fill} />
          <span>
            <b>
              {fromShopName || '—'} → {toShopName || '—'}
            </b>
            {transferRef && <span className={styles.soft}>{transferRef}</span>}
          </span>
          <Tag label={older[status].toUpperCase()} ink={ink} fill={fill} />
        </span>
        <span className={styles.tags}>
          <Tag label={older.items(lineCount(transfer))} ink="var(--ink)" fill="var(--container)" />
          <Tag label={t.quantity(bottleCount(transfer))} ink="var(--ink)" fill="var(--container)" />
          <span className={styles.soft}>{transferDay(transfer, dates)}</span>
        </span>
        {requestedByName && <span className={styles.soft}>{t.requestedBy(requestedByName)}</span>}
      </span>
    </Card>
  )
}
