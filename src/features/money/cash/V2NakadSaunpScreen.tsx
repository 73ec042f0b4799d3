/*
 * Shows who is waiting for cash from this user, then the recent requests, with a button for asking
 * a colleague himself. A HandoverState made at the first render holds both lists and the answers
 * under way; an effect starts it, and a refresh follows a pull on the page or the closing of the
 * request form. The components below take that state as a prop and redraw from it, and the cards
 * give the user's answers to it.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { formatPaiseRupees } from '#core/money/amountText.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { type CashRequest, effectiveStatus } from '#data/money/cash/CashRequest.ts'
import { cashTexts } from '#data/money/cash/texts/index.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { V2Chip } from '#kit/controls/Tag.tsx'
import { V2FormHint, V2FormSection } from '#kit/layout/FormText.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { V2Page } from '#kit/layout/V2Page.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { useBusy, useIsOnTop } from '#kit/stack/useLayer.ts'
import { Waiting } from '#kit/stack/Waiting.tsx'
import shared from '#kit/theme/shared.module.css'
import { StillRows } from '#kit/touch/StillRows.tsx'
import { relativeDayText } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { cashRequestForm } from './doors.ts'
import { HandoverState } from './HandoverState.ts'
import styles from './handover.module.css'
import { RequestCard } from './RequestCard.tsx'
import { ShopLine } from './ShopLine.tsx'
import type { CashShop } from './screens.ts'
import { handoverTexts } from './texts/index.ts'

const Handover = observer(function Handover({ shopId, shopName, close }: ScreenProps<CashShop>) {
  const app = useApp()
  const t = useTexts(cashTexts)
  const own = useTexts(handoverTexts)
  const isOnTop = useIsOnTop()
  const [state] = useState(() => new HandoverState(app))
  // What start returns ends the repeated reading, and React calls it as the cleanup when the page
  // goes. isOnTop is handed over as a function, so that the state can ask at the time of a reading
  // whether the page is on top.
  useEffect(() => state.start(isOnTop), [state, isOnTop])
  // ShopLine looks in these shops for the name when a request brings none. Until they are loaded
  // such a row may lack its shop.
  useEffect(() => void app.get(ShopSelectionProvider).ensureLoaded(), [app])
  useBusy(state.isAnswering)
  const ask = async () => {
    // Without a shopId the form gets an empty object, and the user picks the shop there unless he
    // has exactly one. The wait ends when the form closes, and its answer isn't used.
    await open(cashRequestForm, shopId ? { shopId, shopName: shopName ?? '' } : {})
    // Also after a form that was left before its answer came: a user who doesn't see his request here asks again.
    await state.refresh()
  }
  // A list that isn't loaded has no value, and undefined !== 0 is true. So the text that nobody
  // asks waits for a list that was really read and has 0 entries, and doesn't flash up during
  // loading or after a first failure.
  const isAsked = state.waiting.value?.length !== 0
  const foot = (
    <PageFoot>
      {/* Who wants to hand over cash takes a filled button for the one that he needs. */}
      <V2Button outlined label={t.askForCash} minHeight={54} testId="v2-saunp-maango" onTap={ask} />
    </PageFoot>
  )
  return (
    <V2Page
      title={t.handOverCash}
      subtitle={own.giveOrAsk}
      onBack={close}
      bottom={foot}
      pad="12px 16px"
      onRefresh={state.refresh}
    >
      <div data-testid="v2-saunp-samjhao">
        {/* Only a request has the button that the first of these texts names. */}
        {isAsked ? (
          <V2FormHint text={own.handoverExplained(t.handOver)} />
        ) : (
          <p className={styles.first}>{own.nobodyAsks(t.askForCash)}</p>
        )}
      </div>
      {state.hasBegun ? <Lists state={state} /> : <Waiting />}
    </V2Page>
  )
})

export default Handover

/**
 * The upper section goes when the waiting list is loaded and empty, but stays after a failure,
 * even with 0 entries, so that the failure can be seen. In the lower one an empty span replaces
 * the text for no handovers after a failure, because nobody knows then whether there were any. The
 * ids join each request with the details of its requester, so details that come late count as a
 * change of the rows.
 */
const Lists = observer(function Lists({ state }: { state: HandoverState }) {
  const t = useTexts(cashTexts)
  const { requestsDidNotLoad } = useTexts(handoverTexts)
  const { waiting, recent } = state
  return (
    // The details of a name may come later than its card, and move the buttons below it.
    <StillRows ids={waiting.value?.map((one) => `${one.id} ${state.detailsOf(one.requester)}`) ?? []}>
      {(waiting.hasFailed || waiting.value?.length !== 0) && (
        <>
          <V2FormSection title={t.askedFromYou} />
          <LoadView of={waiting} failed={requestsDidNotLoad} failedTestId="v2-saunp-mujhse-gira">
            {(requests) => requests.map((one) => <RequestCard key={one.id} state={state} request={one} />)}
          </LoadView>
        </>
      )}
      <V2FormSection title={t.recent} />
      <LoadView
        of={recent}
        failed={requestsDidNotLoad}
        failedTestId="v2-saunp-haal-gira"
        empty={recent.hasFailed ? <span /> : t.noHandoversYet}
      >
        {(requests) => (
          <div className={styles.panel}>
            {requests.map((one) => (
              <RecentRow key={one.id} state={state} request={one} />
            ))}
          </div>
        )}
      </LoadView>
    </StillRows>
  )
})

/**
 * One row serves both directions. If the user asked, it names the colleague he asked and an
 * approved amount gets a plus; if he was asked, it names the requester and the amount gets a
 * minus.
 */
const RecentRow = observer(function RecentRow({ state, request }: { state: HandoverState; request: CashRequest }) {
  const app = useApp()
  // The server's time decides both the status and the wording of the day, as the clock of a phone
  // may be wrong.
  const now = app.get(ServerClock).now()
  const t = useTexts(cashTexts)
  const dates = useTexts(dateTexts)
  const { id, requester, requestedFrom, reason, requestDate } = request
  // An unknown user has '' for his id. Without the first check, a requester whose id is empty too
  // would pass for the user himself.
  const isMine = state.me !== '' && requester.id === state.me
  const [said, other] = isMine ? [t.askedPerson, requestedFrom] : [t.personAsked, requester]
  const whose = state.detailsOf(other)
  const status = effectiveStatus(request, now)
  const day = requestDate && relativeDayText(dates, requestDate, now)
  // Missing parts drop out before joining: a day without a reason gives the day alone, with no dot
  // after it, and with neither the paragraph isn't drawn.
  const details = [day, reason].filter(Boolean).join(' · ')
  // Money moved only if the request was approved. For any other status the sign is '', and
  // data-sign is then left off the element.
  const sign = status === 'approved' ? (isMine ? '+' : '−') : ''
  return (
    <div className={styles.recent} data-testid={`v2-saunp-${id}`}>
      <div className={shared.rest}>
        <p className={styles.who}>{said(other.name)}</p>
        {whose && (
          <p className={styles.details} data-lines="4">
            {whose}
          </p>
        )}
        <ShopLine request={request} />
        {details && (
          <p className={styles.details} data-lines="4">
            {details}
          </p>
        )}
      </div>
      <div className={styles.side}>
        <p className={styles.amount} data-sign={sign || undefined}>
          {sign + formatPaiseRupees(request.amount)}
        </p>
        <StatusChip status={status} />
      </div>
    </div>
  )
})

/**
 * The last line takes 'pending' and also any status that isn't known here.
 */
function StatusChip({ status }: { status: string }) {
  const t = useTexts(cashTexts)
  if (status === 'approved') return <V2Chip tone="good" label={t.approved} />
  if (status === 'rejected') return <V2Chip tone="bad" label={t.refused} />
  if (status === 'expired') return <V2Chip tone="info" fill="var(--page)" label={t.expired} />
  return <V2Chip tone="warn" label={t.pending} />
}
