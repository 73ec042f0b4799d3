/*
 * Shows the selected shop's stock update requests by status and lets the waiting ones be approved
 * or rejected. Status and shop pick the list, and a change of either makes a new Load. Each
 * request becomes a card of figures, and a pending one also gets the buttons with their decision.
 * Before an approval the shelf is looked up again, and the user is asked if it now holds a count
 * that is neither the old nor the wanted one. A decision drops the card and reloads the list;
 * backing out only reloads it.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { ApproveOrReject } from '#classic/kit/forms/ApproveOrReject.tsx'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { StateView } from '#classic/kit/layout/StateView.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import type { RequestStatus } from '#data/stock/products/StockDecision.ts'
import {
  bottlesNow,
  getStockUpdatesNow,
  type StockUpdateRequest,
  standingNow,
  stockUpdateDecision,
} from '#data/stock/stock-changes/StockUpdateRequest.ts'
import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { CheckCircleIcon, ForwardIcon, StockIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { CustomAppBar } from '#kit/layout/TopBar.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import shared from '#kit/theme/shared.module.css'
import { statusLook } from '#kit/theme/statusLook.ts'
import { StillRows } from '#kit/touch/StillRows.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { askAboutChange } from './askAboutChange.ts'
import styles from './stockChanges.module.css'
import { stockChangeTexts } from './texts/index.ts'

/**
 * The none key names the text for an empty list of that status. isDecided goes by these values
 * too, so a status missing here is shown as it came, in capitals.
 */
const CHIPS = [
  { value: 'pending', testId: 'stock-updates-pending', none: 'nonePending' },
  { value: 'approved', testId: 'stock-updates-approved', none: 'noneApproved' },
  { value: 'rejected', testId: 'stock-updates-rejected', none: 'noneRejected' },
] as const

export default observer(function StockUpdateApprovals({ close }: ScreenProps<object>) {
  const t = useTexts(stockChangeTexts)
  const older = useTexts(olderTexts)
  const common = useTexts(commonTexts)
  const { selectedShop, ensureLoaded } = useApp().get(ShopSelectionProvider)
  // React takes what an effect returns for a cleanup function, so void keeps the promise out of
  // its hands. Until a shop is selected shopId is undefined; when it arrives, the list below loads
  // for it.
  useEffect(() => void ensureLoaded(), [ensureLoaded])
  const shopId = selectedShop?.id
  const [status, show] = useState<RequestStatus>('pending')
  // Another status is another list: what failed to load leaves no requests of the last one, with live buttons, below it.
  const requests = useLoad((app) => new Load(app, () => getStockUpdatesNow(app, status, shopId)), [status, shopId])
  /** The chosen one loads anew. */
  const showStatus = (wanted: RequestStatus) => (wanted === status ? requests.load() : show(wanted))
  // The card goes first, then the load brings the rest up to date. Its result is returned because
  // Decide awaits it.
  const drop = (id: string) => {
    requests.change((all) => all.filter((one) => one.id !== id))
    return requests.load()
  }
  const chips = CHIPS.map((chip) => ({ ...chip, label: older[chip.value] }))
  // The ! holds because status starts as 'pending' and then takes only the values of these chips.
  const none = CHIPS.find(({ value }) => value === status)!.none
  const top = (
    <CustomAppBar
      title={t.stockRequests}
      subtitle={selectedShop?.name}
      onBack={close}
      below={<ChoiceChips scroll items={chips} value={status} label={older.status} onPick={showStatus} />}
    />
  )
  const empty = <StateView icon={<CheckCircleIcon width={48} />} text={t[none]} />
  return (
    <Page pad="12px 16px 24px" top={top} onRefresh={requests.load}>
      <LoadView of={requests} empty={empty} failed={t.notLoaded} saysWhy retry={common.retry}>
        {(all) => (
          <div className={shared.stack12}>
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
  /** The request still waits, and its card may be old. */
  onLeft: () => unknown
}

/**
 * The request is taken out and the other props go on whole to Decide, which is drawn only while
 * the request waits.
 */
function RequestCard({ request, ...props }: CardProps) {
  const t = useTexts(stockChangeTexts)
  const older = useTexts(olderTexts)
  const { id, productName, currentQty, requestedQty, now, reason, notes, status } = request
  const { ink, fill } = statusLook('stockUpdates', status)
  const isWaiting = status === 'pending'
  // An approval makes the figure of today what was asked for, whatever stood there then.
  const current = (isWaiting ? now : undefined) ?? currentQty
  // With 10 when asked, 7 now and 24 wanted, a waiting card shows 7, 24 and +17. Once decided it
  // goes by the recorded 10 and shows +14.
  const change = requestedQty - current
  return (
    <Card testId={`stock-update-${id}`} line={isWaiting ? 'var(--orange)' : undefined}>
      <div className={styles.card}>
        <div className={styles.head}>
          <IconBox icon={<StockIcon />} tone={ink} fill={fill} />
          <h2>{productName || t.unknownProduct}</h2>
          <Tag label={(isDecided(status) ? older[status] : status).toUpperCase()} ink={ink} fill={fill} />
        </div>
        <div className={styles.figures}>
          <Figure label={isWaiting ? t.current : t.before} value={current} />
          <ForwardIcon width={20} />
          <Figure label={t.requested} value={requestedQty} tone="var(--indigo)" />
          <Figure label={t.change} value={signed(change)} tone={change < 0 ? 'var(--red-deep)' : 'var(--green-deep)'} />
        </div>
        {isWaiting && now !== currentQty && <p className={styles.changed}>{t.stoodThen(currentQty)}</p>}
        {reason && <p>{reason}</p>}
        {notes && <p className={styles.soft}>{notes}</p>}
        {isWaiting && <Decide request={request} {...props} />}
      </div>
    </Card>
  )
}

/**
 * A negative number brings its own sign, a positive one does not; zero reads as +0.
 */
const signed = (change: number) => (change < 0 ? String(change) : `+${change}`)
/** The server may name others. */
const isDecided = (status: string): status is RequestStatus => CHIPS.some(({ value }) => value === status)

const Figure = ({ label, value, tone }: { label: string; value: number | string; tone?: string }) => (
  <span>
    <small>{label}</small>
    <b style={{ color: tone }}>{value}</b>
  </span>
)

/**
 * A component of its own, since hooks cannot sit behind a condition: this way only a waiting
 * request gets a decision object.
 */
function Decide({ request, shopId, onDecided, onLeft }: CardProps) {
  const t = useTexts(stockChangeTexts)
  const app = useApp()
  const { id, currentQty, requestedQty } = request
  // True lets the approval go on, undefined means that no shelf could be had, and a falsy answer
  // to the question means the user backed out. Asked to go from 10 to 24, a shelf of 10 or 24, or
  // one without a figure for this request, needs no question; a shelf of 7 does.
  const mayApprove = async () => {
    // Looked up at the time of approval, since the count on the card dates from when the list was
    // loaded.
    const shelf = await bottlesNow(app, shopId)
    if (!shelf) return undefined
    const now = standingNow(request, shelf)
    if (now === undefined || now === currentQty || now === requestedQty) return true
    const isMeant = await askToSet(app, request, now)
    if (!isMeant) void onLeft()
    return isMeant
  }
  // Made once, on the first render, and keeps that render's shopId and mayApprove.
  const [decision] = useState(() => stockUpdateDecision(app, id, { shopId, mayApprove }))
  // The message goes by what came back, not by the button. Without a result there is no message
  // and the card is not dropped.
  const decide = async (end: 'approved' | 'rejected') => {
    const decided = await decision.decide(end, 'Rejected by manager')
    if (!decided) return
    app.platform.haptics.medium()
    if (decided === 'approved') SnackbarHelper.showSuccess(t.stockUpdated, 4000)
    else SnackbarHelper.showError(t.stockNotUpdated, 4000)
    await onDecided()
  }
  return (
    <ApproveOrReject
      of={decision.saving}
      refused={(refusal) => (refusal.mayHaveArrived ? t.error(failureText(app.get(Bhasha), refusal)) : undefined)}
      testId={`stock-update-${id}`}
      onApprove={() => decide('approved')}
      onReject={() => decide('rejected')}
    />
  )
}

/** The button that stands out leaves it waiting: bottles that were sold since would be back in the books. */
function askToSet(app: App, { productName, currentQty, requestedQty }: StockUpdateRequest, now: number) {
  const t = app.get(Bhasha).of(stockChangeTexts)
  // The two are never equal here, as mayApprove lets that case through without a question. With 24
  // wanted and 7 on the shelf, the text is nowMore.
  const since = t[requestedQty < now ? 'nowFewer' : 'nowMore'](now, requestedQty)
  return askAboutChange(app, {
    title: t.shelfChanged,
    text: `${t.hadThen(productName || t.unknownProduct, currentQty)} ${since}`,
    all: t.setTo(requestedQty),
  })
}
