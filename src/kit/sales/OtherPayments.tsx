import { formatPaiseRupees } from '#core/money/amountText.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { saleCardTexts } from './texts/index.ts'
import styles from './V2BotCard.module.css'

interface Props {
  card: number
  credit: number
  /** Of which nobody has said how it was paid. */
  unsaid?: number
}

/** What is missing from cash and UPI to make up the sale, in rupees. */
export function OtherPayments({ card, credit, unsaid = 0 }: Props) {
  const { cardSale, creditSale, paymentUnsaid } = useTexts(saleCardTexts)
  const all = [card > 0 && cardSale(formatPaiseRupees(card)), credit > 0 && creditSale(formatPaiseRupees(credit))]
  const told = all.filter(Boolean)
  return (
    <>
      {told.length > 0 && <p className={styles.small}>{told.join(' · ')}</p>}
      {unsaid > 0 && (
        <p className={styles.small}>
          {formatPaiseRupees(unsaid)}: {paymentUnsaid}
        </p>
      )}
    </>
  )
}
