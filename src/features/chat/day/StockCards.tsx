/*
 * Draws the cards about a shop's opening stock: a question about how it begins, a notice while the
 * stock is checked, and word that it is set up. They share one card frame and heading, and none of
 * them decides when it is shown. Only the question leads on, by handing the choice to the group;
 * the other two just inform.
 */
import { stockNoticeTexts } from '#data/stock/notices/texts/index.ts'
import type { StockState } from '#data/stock/SmartStockService.ts'
import { stockTexts } from '#data/stock/texts/index.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { CheckCircleIcon } from '#kit/icons.ts'
import { V2BotCard } from '#kit/sales/V2BotCard.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import { slots } from '../slots.ts'
import { useGroup } from '../useGroup.ts'
import styles from './StockCards.module.css'

/** Asks a shop without stock how it begins. */
export function StockQuestion() {
  const t = useTexts(stockTexts)
  const group = useGroup()
  // Another feature may fill this slot. While it is empty, the choice for a running shop is left
  // out and only the fresh start with a first bill remains.
  const { registerUpload } = slots
  return (
    <V2BotCard title={t.openingStockHeading} subtitle={t.firstStep} testId="stock-b1">
      <h4 className={styles.question}>{t.whatKindOfShop}</h4>
      {registerUpload && (
        <Tap className={styles.choice} testId="v2-b1-chal-rahi" onTap={() => group.beginWithRegister(registerUpload)}>
          {t.alreadyRunning}
          <small>{t.sendTodaysRegister}</small>
        </Tap>
      )}
      <Tap className={styles.choice} testId="v2-b1-nai" onTap={group.beginWithBill}>
        {t.startingFresh}
        <small>{t.sendFirstBill}</small>
      </Tap>
      <p className={styles.closing}>{useTexts(stockNoticeTexts).sheetsNotReadYet}</p>
    </V2BotCard>
  )
}

/**
 * Takes no stock and offers nothing to tap: while the check goes on, the shop can only wait for
 * the result to appear here.
 */
export function StockUnderReview() {
  const t = useTexts(stockTexts)
  return (
    <V2BotCard title={t.openingStockHeading} subtitle={t.parkhiIsChecking} testId="stock-parkhi">
      <span className={styles.pill}>{t.underReview}</span>
      <p className={styles.body}>{t.willShowHere}</p>
    </V2BotCard>
  )
}

/**
 * That the stock is set up is said in either case; the line about sheets from tonight is added
 * only if `canSell` holds.
 */
export function StockSetUp({ stock }: { stock: StockState }) {
  const t = useTexts(stockTexts)
  return (
    <V2BotCard title={t.openingStockHeading} subtitle={t.setUpByParkhi} testId="stock-laga">
      <h4 className={styles.done}>
        <CheckCircleIcon width={24} height={24} aria-hidden="true" />
        {useTexts(stockNoticeTexts).stockIsSetUp}
      </h4>
      {stock.canSell && <p className={styles.note}>{t.sheetsFromTonight}</p>}
    </V2BotCard>
  )
}
