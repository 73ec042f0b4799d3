/*
 * Shows the cash that the user holds, with the remarks that qualify the figure, and offers a
 * button to the history of bank deposits. Both parts work on the same `KhateState`: the card reads
 * `state.cash` as an observer and so follows each new load, and the button has the state load anew
 * after a visit to the history. An empty `shopId` means that all shops are in view; the card then
 * leaves out what concerns a single shop, namely the unconfirmed mark and the last deposit.
 */
import { observer } from 'mobx-react-lite'
import { formatPaiseRupees, formatSignedRupees } from '#core/money/amountText.ts'
import { startOfDay } from '#core/time/businessDay.ts'
import { bankTexts } from '#data/money/banks/texts/index.ts'
import type { CashSubmission } from '#data/money/cash/deposits/CashSubmission.ts'
import { ledgerTexts } from '#data/money/cash/ledger/texts/index.ts'
import { cashTexts } from '#data/money/cash/texts/index.ts'
import { depositHistoryScreen } from '#features/money/deposits/screens.ts'
import { Button } from '#kit/controls/Button.tsx'
import { V2Chip } from '#kit/controls/Tag.tsx'
import { HistoryIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { open } from '#kit/stack/open.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { relativeDayText } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useNow } from '#l10n/dates/useNow.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './accounts.module.css'
import type { KhateState } from './KhateState.ts'

/** The cash that the user holds. */
export const CashCard = observer(function CashCard({ state, shopId }: { state: KhateState; shopId: string }) {
  const { configText } = useApp().get(Bhasha)
  const t = useTexts(ledgerTexts)
  const { cashWithYou, takenToBank } = useTexts(cashTexts)
  // A `value` can come without a balance: when only the balance call has failed, `readCash` still
  // returns what the other calls brought.
  const { value } = state.cash
  // Comparing with undefined keeps 0 a real balance that is shown as a figure. Without a balance,
  // the card shows "…" while the first load runs, and the text for an unavailable balance once
  // that is over. `takenToBank` is tested for truth instead, so 0 and undefined both leave its
  // line out.
  const balance = value?.balance
  return (
    <Card look="v2" pad="14px 16px">
      <p className={styles.soft}>{cashWithYou}</p>
      {balance === undefined && !state.isCashComing ? (
        <p className={styles.unknown}>{configText('cash.balance_unavailable')}</p>
      ) : (
        <strong className={styles.balance} data-testid="v2-khate-balance">
          {balance === undefined ? '…' : formatSignedRupees(balance)}
        </strong>
      )}
      {balance !== undefined && balance < 0 && (
        <p className={styles.warn} data-testid="v2-khate-zero-se-neeche">
          {t.belowZero}
        </p>
      )}
      {shopId && balance !== undefined && value?.isUnconfirmed && (
        <V2Chip tone="warn" label={t.notConfirmed} testId="v2-khate-pakka-nahi" />
      )}
      {(!shopId || value?.isOfSeveralShops) && (
        <p className={styles.soft} data-testid="v2-khate-sab-dukaanein">
          {t.inAllShops}
        </p>
      )}
      {shopId && value?.deposit && <LastDeposit of={value.deposit} />}
      {Boolean(value?.takenToBank) && (
        <p className={styles.warn} data-testid="v2-khate-bank-mein">
          {takenToBank(formatPaiseRupees(value!.takenToBank!))}
        </p>
      )}
    </Card>
  )
})

/** "Last bank deposit: 3 days ago · State Bank of India" */
function LastDeposit({ of: { day, bankAccountName } }: { of: CashSubmission }) {
  const { configText } = useApp().get(Bhasha)
  const dates = useTexts(dateTexts)
  const now = useNow()
  // Without a day the whole line goes, even if the bank is known. Without a bank name the day
  // stands alone, as `filter(Boolean)` drops the empty part together with its dot.
  if (!day) return null
  const when = relativeDayText(dates, startOfDay(day), now)
  return (
    <p className={styles.soft} data-testid="v2-khate-pichhla-jama">
      {configText('cash.last_deposit')}: {[when, bankAccountName].filter(Boolean).join(' · ')}
    </p>
  )
}

interface HistoryProps {
  state: KhateState
  shopId: string
}

export function DepositHistory({ state, shopId }: HistoryProps) {
  const { depositHistory } = useTexts(bankTexts)
  const show = async () => {
    await open(depositHistoryScreen, { shopId })
    // `load` and not `refresh`: the deposits may have changed during the visit, so the old figures
    // are taken away at once instead of staying until the new ones come. `show` doesn't wait for
    // the answer.
    void state.load()
  }
  return (
    <div className={styles.links}>
      <Button kind="text" look="v2" icon={<HistoryIcon />} label={depositHistory} onTap={show} />
    </div>
  )
}
