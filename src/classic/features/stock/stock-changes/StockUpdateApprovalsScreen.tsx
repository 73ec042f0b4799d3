import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import type { RequestStatus } from '#classic/data/stock/stock/StockDecision.ts'
import {
  bottlesNow,
  getStockUpdatesNow,
  type StockUpdateRequest,
  stockUpdateDecision,
} from '#classic/data/stock/stock/StockUpdateRequest.ts'
import { ApproveOrReject } from '#classic/kit/forms/ApproveOrReject.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { Load } from '#core/async/Load.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { CheckCircleIcon, ForwardIcon, StockIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { IconBox } from '#kit/layout/IconBox.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Page } from '#kit/layout/Page.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import { CustomAppBar } from '#kit/layout/TopBar.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { statusLook } from '#kit/theme/statusLook.ts'
import { StillRows } from '#kit/touch/StillRows.tsx'
import { useApp } from '#l10n/useApp.ts'
import { askAboutChange } from './askAboutChange.ts'
import styles from './stockChanges.module.css'

const CHIPS = [
  { value: 'pending', label: 'Pending', testId: 'stock-updates-pending' },
  { value: 'approved', label: 'Approved', testId: 'stock-updates-approved' },
  { value: 'rejected', label: 'Rejected', testId: 'stock-updates-rejected' },
] as const

export default observer(function StockUpdateApprovals({ close }: ScreenProps<object>) {
  const { selectedShop, ensureLoaded } = useApp().get(ShopSelectionProvider)
  useEffect(() => void ensureLoaded(), [ensureLoaded])
  const shopId = selectedShop?.id
  const [status, show] = useState<RequestStatus>('pending')
  // Another status is another list: what failed to load leaves no requests of the last one, with live buttons, below it.
  const requests = useLoad((app) => new Load(app, () => getStockUpdatesNow(app, status, shopId)), [status, shopId])
  /** The chosen one loads anew. */
  const showStatus = (wanted: RequestStatus) => (wanted === status ? requests.load() : show(wanted))
  const drop = (id: string) => {
    requests.change((all) => all.filter((one) => one.id !== id))
    return requests.load()
  }
  const top = (
    <CustomAppBar
      title="Stock Update Requests"
      subtitle={selectedShop?.name}
      onBack={() => close()}
      below={<ChoiceChips scroll items={CHIPS} value={status} label="Status" onPick={showStatus} />}
    />
  )
  const empty = (
    <StateView look="older" icon={<CheckCircleIcon width={48} height={48} />} text={`No ${status} requests`} />
  )
  return (
    <Page look="older" pad="12px 16px 24px" top={top} onRefresh={requests.load}>
      <LoadView of={requests} empty={empty} failed="Failed to load" saysWhy retry="Retry">
        {(all) => (
          <div className={styles.cards}>
            <StillRows ids={all.map(({ id }) => id)}>
              {all.map((request) => (
                <RequestCard
                  key={request.id}
                  request={request}
                  shopId={shopId}
                  onDecided={() => drop(request.id)}
                  onLeft={requests.load}
                />
              ))}
            </StillRows>
          </div>
        )}
      </LoadView>
    </Page>
  )
})

interface CardProps {
  /** With the bottles that stand there by now, where that is known. */
  request: StockUpdateRequest & { readonly now: number | undefined }
  shopId: string | undefined
  onDecided: () => unknown
  /** It waits on, and its card may be old. */
  onLeft: () => unknown
}

function RequestCard({ request, ...props }: CardProps) {
  const { id, productName, currentQty, requestedQty, now, reason, notes, status } = request
  const { ink, fill } = statusLook('stockUpdates', status)
  const isWaiting = status === 'pending'
  // An approval makes the figure of today what was asked for, whatever stood there then.
  const current = isWaiting ? now : currentQty
  const change = current === undefined ? undefined : requestedQty - current
  return (
    <Card testId={`stock-update-${id}`} line={isWaiting ? 'var(--orange)' : undefined}>
      <div className={styles.card}>
        <div className={styles.head}>
          <IconBox icon={<StockIcon aria-hidden="true" />} tone={ink} fill={fill} />
          <h2>{productName}</h2>
          <Tag label={status.toUpperCase()} ink={ink} fill={fill} />
        </div>
        <div className={styles.figures}>
          <Figure label="Current" value={current ?? '—'} />
          <ForwardIcon width={20} height={20} aria-hidden="true" />
          <Figure label="Requested" value={requestedQty} tone="var(--indigo)" />
          <Figure
            label="Change"
            value={change === undefined ? '—' : signed(change)}
            tone={change !== undefined && change < 0 ? 'var(--red-deep)' : 'var(--green-deep)'}
          />
        </div>
        {current !== undefined && current !== currentQty && (
          <p className={styles.changed}>When this was asked for, {bottles(currentQty)} stood there.</p>
        )}
        {reason && <p>{reason}</p>}
        {notes && <p className={styles.soft}>{notes}</p>}
        {isWaiting && <Decide request={request} {...props} />}
      </div>
    </Card>
  )
}

const signed = (change: number) => (change < 0 ? String(change) : `+${change}`)
const bottles = (count: number) => `${count} ${count === 1 ? 'bottle' : 'bottles'}`

const Figure = ({ label, value, tone }: { label: string; value: number | string; tone?: string }) => (
  <span>
    <small>{label}</small>
    <b style={{ color: tone }}>{value}</b>
  </span>
)

function Decide({ request, shopId, onDecided, onLeft }: CardProps) {
  const app = useApp()
  const { id, productId, currentQty, requestedQty } = request
  const mayApprove = async () => {
    const shelf = await bottlesNow(app, shopId)
    const now = shelf?.get(productId)
    if (!shelf || now === currentQty || now === requestedQty) return shelf && true
    const isMeant = await askToSet(request, now)
    if (!isMeant) void onLeft()
    return isMeant
  }
  const [decision] = useState(() => stockUpdateDecision(app, id, { shopId, mayApprove }))
  const decide = async (end: 'approved' | 'rejected') => {
    const decided = await decision.decide(end, 'Rejected by manager')
    if (!decided) return
    app.platform.haptics.medium()
    if (decided === 'approved') SnackbarHelper.showSuccess('Stock update approved', 4000)
    else SnackbarHelper.showError('Stock update rejected', 4000)
    await onDecided()
  }
  return (
    <ApproveOrReject
      of={decision.saving}
      refused={({ message, mayHaveArrived }) => (mayHaveArrived && message ? `Error: ${message}` : undefined)}
      testId={`stock-update-${id}`}
      onApprove={() => decide('approved')}
      onReject={() => decide('rejected')}
    />
  )
}

/** What stands out changes nothing: bottles that were sold since would be back in the books. */
function askToSet({ productName, currentQty, requestedQty }: StockUpdateRequest, now: number | undefined) {
  const change = requestedQty - (now ?? requestedQty)
  const then = `${productName} had ${bottles(currentQty)} when this was asked for.`
  const since =
    now === undefined
      ? `How many it has now can’t be seen. Approving makes them ${requestedQty}.`
      : `Now it has ${now}. Approving makes them ${requestedQty}: ${Math.abs(change)} ${change < 0 ? 'fewer' : 'more'}.`
  return askAboutChange({
    title: 'The shelf has changed since',
    text: `${then} ${since}`,
    all: `Set to ${requestedQty}`,
  })
}
