import { formatPaiseRupees } from '#core/money/amountText.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { saleCardTexts } from './texts/index.ts'
import styles from './V2BotCard.module.css'

/** What is missing from cash and UPI to make up the sale. */
export function SoldOnCredit({ rupees }: { rupees: number }) {
  const { creditSale } = useTexts(saleCardTexts)
  return rupees > 0 && <p className={styles.small}>{creditSale(formatPaiseRupees(rupees))}</p>
}
