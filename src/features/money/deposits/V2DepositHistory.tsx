/*
 * Lists deposits as cards that open to their details, where a user with the right to do so
 * approves or rejects a pending one. The cards share one DepositHistoryState, which holds the list
 * and the single decision under way, so a decision on one card blocks the buttons of the others.
 * After the question is answered, the state sends the decision, loads the list again and hands
 * back a refusal, if any, which the card tells in a snack. When the answer is lost, the card
 * offers to check again instead.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, useId, useState } from 'react'
import { formatPaiseRupees } from '#core/money/amountText.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { bankTexts } from '#data/money/banks/texts/index.ts'
import { heardIn } from '#data/money/cash/cashRefusal.ts'
import type { CashSubmission } from '#data/money/cash/deposits/CashSubmission.ts'
import { cashTexts } from '#data/money/cash/texts/index.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { Button, V2Button } from '#kit/controls/Button.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { formTexts } from '#kit/forms/texts/index.ts'
import { OpenIcon } from '#kit/icons.ts'
import { V2FormCard } from '#kit/layout/Card.tsx'
import { FormError } from '#kit/layout/FormError.tsx'
import { ListNote } from '#kit/layout/ListNote.tsx'
import { LoadView, MoreButton } from '#kit/layout/LoadView.tsx'
import { V2Header } from '#kit/layout/TopBar.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import { V2Page } from '#kit/layout/V2Page.tsx'
import { ReceiptImage } from '#kit/photos/ReceiptImage.tsx'
import { askReason } from '#kit/stack/askReason.tsx'
import { confirm } from '#kit/stack/confirm.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { snack } from '#kit/stack/snack.ts'
import shared from '#kit/theme/shared.module.css'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { formatDayLabel } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { workTexts } from '#l10n/work/texts/index.ts'
import { DepositHistoryState } from './DepositHistoryState.ts'
import styles from './deposits.module.css'
import { depositTexts } from './texts/index.ts'

type Props = ScreenProps<{ shopId: string }>

export default function V2DepositHistory({ shopId, close }: Props) {
  return <History shopId={shopId} onBack={close} />
}

const History = observer(function History({ shopId, onBack }: { shopId: string; onBack: () => void }) {
  const { depositHistory } = useTexts(bankTexts)
  const { cannotSee } = useTexts(depositTexts)
  const maySee = useApp().get(AuthProvider).may('seeDeposits')
  const top = <V2Header title={depositHistory} onBack={onBack} />
  // Without the right, Deposits is never mounted, so no state is made and nothing is requested.
  if (maySee) return <Deposits shopId={shopId} top={top} />
  return (
    <V2Page top={top}>
      <ListNote text={cannotSee} />
    </V2Page>
  )
})

const Deposits = observer(function Deposits({ shopId, top }: { shopId: string; top: ReactNode }) {
  const t = useTexts(bankTexts)
  const { loadMore } = useTexts(workTexts)
  // Depends on shopId, as the state keeps the shop it was made for and uses it for its list and
  // its decisions alike.
  const state = useLoad((app) => new DepositHistoryState(app, shopId), [shopId])
  return (
    <V2Page pad="16px" top={top} onRefresh={state.load}>
      <LoadView of={state.list} failed={t.depositsDidNotLoad} empty={<ListNote text={t.noDepositsYet} />}>
        {(all) => (
          <>
            {all.map((deposit) => (
              <DepositCard key={deposit.id} deposit={deposit} state={state} />
            ))}
            <MoreButton of={state.older} label={loadMore} testId="v2-deposit-more" />
          </>
        )}
      </LoadView>
    </V2Page>
  )
})

interface CardProps {
  deposit: CashSubmission
  state: DepositHistoryState
}

/**
 * The details are mounted while the card is open, so a closed card doesn't draw its receipt's
 * picture. The div around them stays, because aria-controls names its id. Closing the card loses
 * no decision, since that lives in the shared state.
 */
function DepositCard({ deposit, state }: CardProps) {
  const t = useTexts(bankTexts)
  const [isOpen, setOpen] = useState(false)
  const id = useId()
  const { status } = deposit
  // Any status other than approved and pending is worded as rejected.
  const word = status === 'approved' ? t.approved : status === 'pending' ? t.pendingApproval : t.rejected
  return (
    <V2FormCard pad={0}>
      <Tap
        className={styles.head}
        aria-expanded={isOpen}
        aria-controls={id}
        testId={`v2-deposit-${deposit.id}`}
        onTap={() => setOpen(!isOpen)}
      >
        <span className={styles.words}>
          <b className={styles.amount}>{formatPaiseRupees(deposit.amount)}</b>
          <span>{deposit.createdByName}</span>
          <span className={styles.status} data-status={status}>
            {word}
          </span>
        </span>
        <OpenIcon className={styles.arrow} width={24} />
      </Tap>
      <div id={id}>{isOpen && <Details deposit={deposit} state={state} />}</div>
    </V2FormCard>
  )
}

const Details = observer(function Details({ deposit, state }: CardProps) {
  const app = useApp()
  const t = useTexts(bankTexts)
  const { amountFromCount } = useTexts(cashTexts)
  const { slipNumber, slipNotLoaded } = useTexts(depositTexts)
  const dates = useTexts(dateTexts)
  const { depositDay, receiptPhotoUrl, rejectionReason } = deposit
  // Once the reloaded list shows the deposit as decided, this turns false and the buttons go.
  const mayDecide = deposit.status === 'pending' && app.get(AuthProvider).may('approveDeposits')
  return (
    <div className={styles.details}>
      <p>{deposit.shopName}</p>
      {deposit.bankAccountName && <p>{deposit.bankAccountName}</p>}
      <p>
        {slipNumber}: {deposit.slipNumber || '—'}
      </p>
      {depositDay && <p>{formatDayLabel(dates, depositDay, app.get(ServerClock).today)}</p>}
      <p className={shared.soft14}>{deposit.amountSource === 'receipt' ? t.amountFromReceipt : amountFromCount}</p>
      {rejectionReason && <p className={styles.bad}>{rejectionReason}</p>}
      {receiptPhotoUrl && (
        <ReceiptImage
          url={receiptPhotoUrl}
          height={300}
          fit="contain"
          errorPlaceholder={<span className={styles.bad}>{slipNotLoaded}</span>}
        />
      )}
      {mayDecide && <Decide deposit={deposit} state={state} />}
    </div>
  )
})

/**
 * Shows either the two buttons or, when this deposit's decision has an unknown outcome, the way to
 * check it. The questions are asked before the state hears of anything, so an abandoned one leaves
 * no decision behind.
 */
const Decide = observer(function Decide({ deposit, state }: CardProps) {
  const app = useApp()
  const t = useTexts(bankTexts)
  const cash = useTexts(cashTexts)
  const forms = useTexts(formTexts)
  const { cancel } = useTexts(commonTexts)
  const { id, amount, slipNumber } = deposit
  const { decision } = state
  const isMine = decision?.id === id
  // Remembers the session in which the card was drawn; the function is called later, after the
  // question is answered.
  const isCurrent = app.session.sameAsNow()

  // No refusal means that the decision was saved, that its outcome is unknown, or that none was
  // begun. No snack is due then: the reloaded list or the check button shows how things stand.
  const tell = (refusal: ApiResponse | undefined) => {
    if (!refusal) return
    // Whoever made the deposit has handed the cash to somebody since: no other try helps before he has it again.
    const why = heardIn(refusal).lacksCash ? cash.theyLackCash : t.depositNotUpdated
    // If the request can't have arrived, the server has judged nothing, and the text speaks of the
    // network instead of the deposit.
    snack(refusal.mayHaveArrived ? why : forms.notSavedNoNetwork, { tone: 'error' })
  }
  const decide = async (reason?: string) => {
    // The question may have stayed open while somebody else signed in.
    if (!isCurrent() || !app.get(AuthProvider).may('approveDeposits')) return
    // If a decision was begun on another card while the question was open, the state sends nothing
    // and answers undefined.
    tell(await state.decide(id, reason))
  }
  const approve = async () => {
    const isSure = await confirm({
      title: cash.approveDeposit,
      text: (
        <>
          <b>{formatPaiseRupees(amount)}</b>
          {slipNumber && <br />}
          {slipNumber}
          <br />
          <br />
          {t.verifyDeposit}
        </>
      ),
      yes: cash.approveDeposit,
      yesTestId: 'v2-deposit-haan',
    })
    // Passes no reason, which is what marks the decision as an approval.
    if (isSure) await decide()
  }
  const reject = async () => {
    const reason = await askReason({
      as: 'sheet',
      title: cash.decline,
      label: cash.whyDecline,
      required: true,
      yes: cash.sendDecline,
      no: cancel,
      fieldTestId: 'v2-deposit-kaaran',
      yesTestId: 'v2-deposit-mana-bhejo',
    })
    // Nothing may be sent without a reason here: an undefined one would approve the deposit.
    if (reason) await decide(reason)
  }
  // Checking goes on with the same decision, with its id, reason and saving, and doesn't start a
  // second one. It also takes the place of both buttons, so the opposite can't be chosen while the
  // first may have been carried out.
  if (isMine && decision.saving.state === 'unknown') {
    return (
      <>
        <FormError text={forms.notKnownYet} isOpen testId="v2-deposit-galti" />
        <V2Button
          label={forms.checkAgain}
          minHeight={54}
          testId="v2-deposit-phir"
          onTap={async () => tell(await state.finish())}
        />
      </>
    )
  }
  // Any decision under way, even on another card, takes the action from both buttons, as the state
  // accepts one at a time. Just the card concerned looks busy, and it does so on the approve
  // button even while a rejection is sent.
  return (
    <>
      <V2Button
        label={cash.approveDeposit}
        minHeight={54}
        busy={isMine}
        testId="v2-deposit-manzoor"
        onTap={decision ? undefined : approve}
      />
      <div className={styles.reject}>
        <Button
          kind="text"
          look="v2"
          danger
          label={cash.decline}
          testId="v2-deposit-mana"
          onTap={decision ? undefined : reject}
        />
      </div>
    </>
  )
})
