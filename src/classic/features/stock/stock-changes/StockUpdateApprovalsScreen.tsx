import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import type { RequestStatus } from '#classic/data/stock/stock/StockDecision.ts'
import {
  getStockUpdates,
  type StockUpdateRequest,
  stockUpdateDecision,
} from '#classic/data/stock/stock/StockUpdateRequest.ts'
import { ApproveOrReject } from '#classic/kit/forms/ApproveOrReject.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { Load } from '#core/async/Load.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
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
  const requests = useLoad(
    (app) => new Load(app, () => getStockUpdates(app.get(ApiClient), status, shopId)),
    [status, shopId],
  )
  /** The chosen one loads anew. */
  const showStatus = (wanted: RequestStatus) => (wanted === status ? requests.load() : show(wanted))
  const drop = (id: string) => {
    requests.change((all) => all.filter((one) => one.id !== id))
    return requests.load()
  }
  const top = (
    <CustomAppBar
      title="Stock Update Requests"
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
                <RequestCard key={request.id} request={request} shopId={shopId} onDecided={() => drop(request.id)} />
              ))}
            </StillRows>
          </div>
        )}
      </LoadView>
    </Page>
  )
})

interface CardProps {
  request: StockUpdateRequest
  shopId: string | undefined
  onDecided: () => unknown
}

function RequestCard({ request, shopId, onDecided }: CardProps) {
  const { id, productName, currentQty, requestedQty, reason, notes, status } = request
  const { ink, fill } = statusLook('stockUpdates', status)
  const change = requestedQty - currentQty
  return (
    <Card testId={`stock-update-${id}`} line={status === 'pending' ? 'var(--orange)' : undefined}>
      <div className={styles.card}>
        <div className={styles.head}>
          <IconBox icon={<StockIcon aria-hidden="true" />} tone={ink} fill={fill} />
          <h2>{productName}</h2>
          <Tag label={status.toUpperCase()} ink={ink} fill={fill} />
        </div>
        <div className={styles.figures}>
          <Figure label="Current" value={currentQty} />
          <ForwardIcon width={20} height={20} aria-hidden="true" />
          <Figure label="Requested" value={requestedQty} tone="var(--indigo)" />
          <Figure
            label="Change"
            value={change < 0 ? change : `+${change}`}
            tone={change < 0 ? 'var(--red-deep)' : 'var(--green-deep)'}
          />
        </div>
        {reason && <p>{reason}</p>}
        {notes && <p className={styles.soft}>{notes}</p>}
        {status === 'pending' && <Decide id={id} shopId={shopId} onDecided={onDecided} />}
      </div>
    </Card>
  )
}

const Figure = ({ label, value, tone }: { label: string; value: number | string; tone?: string }) => (
  <span>
    <small>{label}</small>
    <b style={{ color: tone }}>{value}</b>
  </span>
)

function Decide({ id, shopId, onDecided }: Omit<CardProps, 'request'> & { id: string }) {
  const app = useApp()
  const [decision] = useState(() => stockUpdateDecision(app, id, shopId))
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
