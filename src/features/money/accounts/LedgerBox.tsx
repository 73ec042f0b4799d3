/*
 * Lists what has moved the user's cash: hand-overs that wait for acceptance first, then the
 * ledger, and above both a way to correct the amount. The rows are drawn from `state.cash`, and
 * accepting or correcting ends in `state.load`, so nothing is patched by hand here. Accepting goes
 * through `state.accept`, whose progress the row reads back through `savingOf` and `isAccepting`.
 * `CashToAccept` is shared with the rest of the app: it says that the user has come for a
 * hand-over, and the first row meant for him scrolls into view and ends the search.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useRef } from 'react'
import { formatPaiseRupees } from '#core/money/amountText.ts'
import type { CashCollection } from '#data/money/cash/CashCollection.ts'
import { CashToAccept } from '#data/money/cash/CashToAccept.ts'
import type { CashTransaction } from '#data/money/cash/CashTransaction.ts'
import { describeCashEntry, type EntryTexts } from '#data/money/cash/ledger/cashEntryWords.ts'
import { ledgerTexts } from '#data/money/cash/ledger/texts/index.ts'
import { tellHoldersApart } from '#data/money/cash/tellApart.ts'
import { cashTexts } from '#data/money/cash/texts/index.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { userDisplayName } from '#data/people/account/userDisplayName.ts'
import { correctCash } from '#features/tools/screens.ts'
import { useEntryTexts } from '#kit/cash/useEntryTexts.ts'
import { Button, V2Button } from '#kit/controls/Button.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { formTexts } from '#kit/forms/texts/index.ts'
import { WalletIcon } from '#kit/icons.ts'
import { snack } from '#kit/stack/snack.ts'
import { StillRows, useIsStill } from '#kit/touch/StillRows.tsx'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './accounts.module.css'
import type { KhateState } from './KhateState.ts'

interface Props {
  state: KhateState
  /**
   * Goes only to the correction of the amount. Which rows are shown depends on the shop that
   * `state` was made for.
   */
  shopId: string
  /** The rows aren't to be drawn yet. */
  isComing: boolean
}

/** What has moved the user's cash, below the cash that is on its way. */
export const LedgerBox = observer(function LedgerBox(props: Props) {
  const t = useTexts(ledgerTexts)
  return (
    <section>
      <h2 className={styles.heading}>{t.recentCash}</h2>
      <WrongAmount shopId={props.shopId} onCorrected={props.state.load} />
      <Entries {...props} />
    </section>
  )
})

/** No entry can be taken back. What is wrong shows here, so here stands the way to put it right. */
function WrongAmount({ shopId, onCorrected }: { shopId: string; onCorrected: () => unknown }) {
  const app = useApp()
  const t = useTexts(ledgerTexts)
  // `may` is called without its object below, so it has to work without `this`. The same holds for
  // `state.load`, which `LedgerBox` passes on as `onCorrected`.
  const { user, may } = app.get(AuthProvider)
  if (!user || !may('correctOwnCash')) return <p className={styles.note}>{t.wrongAmount}</p>
  const correct = async () => {
    await correctCash(app, { id: user.id, name: userDisplayName(user), shopId })
    // What `correctCash` returns isn't looked at, so the figures are loaded anew even if the user
    // has corrected nothing.
    await onCorrected()
  }
  return (
    <div className={styles.links}>
      <Button
        kind="text"
        look="v2"
        icon={<WalletIcon />}
        label={t.correctCash}
        testId="v2-khate-nakad-theek"
        onTap={correct}
      />
    </div>
  )
}

const Entries = observer(function Entries({ state, isComing }: Props) {
  const texts = useEntryTexts()
  const t = texts.own
  const { value } = state.cash
  // This has to come before the check of `ledger`: during the first load the ledger is missing
  // too, and the page would report a failure.
  if (isComing) {
    return (
      <p className={styles.loads} aria-busy="true">
        <Ring />
      </p>
    )
  }
  // An empty list passes, as it is truthy; only a ledger that is missing ends here. The waiting
  // hand-overs aren't drawn then either.
  if (!value?.ledger) {
    return (
      <p className={styles.bad} data-testid="v2-khate-khaata-gira">
        {t.ledgerDidNotLoad}
      </p>
    )
  }
  // `waiting` is undefined when its own call has failed, and counts as empty here. With an empty
  // ledger, a missing `waiting` and `isPartial` true, nothing is drawn, whereas the same empty
  // lists from a full answer give the text for no entries.
  const { ledger, waiting = [], isPartial } = value
  // If a call has failed, empty lists don't prove that nothing has moved the cash.
  if (ledger.length === 0 && waiting.length === 0)
    return isPartial ? null : <p className={styles.note}>{t.noEntries}</p>
  // `StillRows` gets the ids of the hand-overs alone, because the ledger rows have nothing to tap.
  return (
    <div className={styles.box}>
      <StillRows ids={waiting.map(({ id }) => id)}>
        {waiting.map((one) => (
          <HandoverRow key={one.id} state={state} handover={one} />
        ))}
      </StillRows>
      {ledger.map((one) => (
        <EntryRow key={one.id} entry={one} texts={texts} />
      ))}
    </div>
  )
})

/**
 * The sign comes from `isIn` alone, so this relies on `formatPaiseRupees` adding none of its own
 * for a negative entry. `|| undefined` leaves the attribute out for outgoing cash; React would
 * write false as data-in="false", which a selector for `[data-in]` still matches.
 */
const Amount = ({ isIn, rupees }: { isIn: boolean; rupees: number }) => (
  <b className={styles.figure} data-in={isIn || undefined}>
    {(isIn ? '+' : '−') + formatPaiseRupees(rupees)}
  </b>
)

const HandoverRow = observer(function HandoverRow({
  state,
  handover,
}: {
  state: KhateState
  handover: CashCollection
}) {
  const t = useTexts(ledgerTexts)
  const cash = useTexts(cashTexts)
  const form = useTexts(formTexts)
  const isStill = useIsStill()
  const { id, amount, fromUser, toUser } = handover
  const [from, to] = [fromUser?.name, toUser?.name]
  const isForMe = state.isForMe(handover)
  const row = useWhenSought(isForMe)
  // The details tell apart the other person: the sender if the cash comes to this user, otherwise
  // the receiver. A person without an id is looked up as '', and a lookup that finds nothing just
  // leaves the line out.
  const details = tellHoldersApart(state.cash.value?.team ?? []).get((isForMe ? fromUser : toUser)?.id ?? '')
  const how = state.savingOf(handover)?.state
  // The answer to an earlier tap was lost. `KhateState` still holds the `SureSave` under this id,
  // so the next tap goes on with that one instead of starting a second acceptance, and the button
  // offers to check again.
  const isOpen = how === 'unknown'
  // The sender is named first only to the one who receives. If both names are known, anyone else
  // reads whom the cash was handed to; the sender's name comes next, and the general wording is
  // left for a hand-over without names.
  const title =
    isForMe && from ? t.handedBy(from) : to ? cash.handedTo(to) : from ? t.handedBy(from) : cash.cashHandedOver
  const accept = async () => {
    const end = await state.accept(handover)
    // For example, another hand-over is still being accepted and `state.accept` has done nothing.
    // There is no result to tell, and a load would take the figures away for no reason.
    if (!end) return
    if (end === 'saved') snack(t.accepted(formatPaiseRupees(amount)), { tone: 'success' })
    else if (end === 'refused') snack(t.notAccepted, { tone: 'error' })
    else snack(form.notKnownYet, { tone: 'warning' })
    // Also after a refusal or a lost answer, since the list may no longer match the server. `load`
    // removes the old figures first, so this row can't be tapped again on the strength of them.
    await state.load()
  }
  // While any hand-over is being saved, or the rows have just moved, `onTap` below is undefined
  // and the button is disabled. Otherwise a quick second tap could accept the cash of the row that
  // has moved up under the finger.
  return (
    <div ref={row} className={styles.row} data-testid={`v2-khate-saunpa-${id}`}>
      <div className={styles.words}>
        <p>{title}</p>
        {details && <p className={styles.small}>{details}</p>}
        <p className={styles.warn}>{isOpen ? form.notKnownYet : t.awaitsAcceptance}</p>
      </div>
      <Amount isIn={isForMe} rupees={amount} />
      {/* In an old list the hand-over may have been accepted already. */}
      {isForMe && state.cash.fresh && (
        <div className={styles.accept}>
          <V2Button
            label={isOpen ? form.checkAgain : t.accept}
            busy={how === 'saving'}
            testId={`v2-khate-maano-${id}`}
            onTap={state.isAccepting || !isStill ? undefined : accept}
          />
        </div>
      )}
    </div>
  )
})

/** Brings the row into his sight when he has come for it. */
function useWhenSought(isForMe: boolean) {
  const row = useRef<HTMLDivElement>(null)
  const toAccept = useApp().get(CashToAccept)
  const isSought = isForMe && toAccept.isSought
  useEffect(() => {
    // The first of several rows has ended it by now.
    if (!isSought || !toAccept.isSought) return
    row.current?.scrollIntoView({ block: 'center' })
    // Ends the search for all rows, so that neither another hand-over nor a later redraw pulls the
    // page away from where the user has scrolled.
    toAccept.found()
  }, [isSought, toAccept])
  return row
}

/**
 * The detail is left out when it would only repeat the title. Only an amount above zero counts as
 * incoming, so an entry of 0 stands with a minus.
 */
function EntryRow({ entry, texts }: { entry: CashTransaction; texts: EntryTexts }) {
  const { title, detail, note } = describeCashEntry(entry, texts)
  return (
    <div className={styles.row} data-testid={`v2-khate-entry-${entry.id}`}>
      <div className={styles.words}>
        <p>{title}</p>
        {detail && detail !== title && <p className={styles.small}>{detail}</p>}
        {note && (
          <p className={styles.small} data-testid={`v2-khate-note-${entry.id}`}>
            {note}
          </p>
        )}
      </div>
      <Amount isIn={entry.amount > 0} rupees={entry.amount} />
    </div>
  )
}
