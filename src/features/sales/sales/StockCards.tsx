/*
 * Draws the card that tells how far a shop's opening stock is: a question with one or two answers,
 * a note that it is being checked, or a note that it is done. The caller picks the card from the
 * stock's status, and the cards keep no state of their own. Each answer to the question first
 * marks how the shop starts and then hands over to the group, which takes the bill photos or the
 * register pages.
 */
import { saveShopStartMark } from '#data/people/shops/shopStartMark.ts'
import { stockNoticeTexts } from '#data/stock/stock/notices/texts/index.ts'
import type { StockState } from '#data/stock/stock-setup/SmartStockService.ts'
import type { OpenGroup } from '#features/chat/chat/screens.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { CheckCircleIcon } from '#kit/icons.ts'
import { V2BotCard } from '#kit/sales/V2BotCard.tsx'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './StockCards.module.css'
import { groupSheetTexts } from './texts/index.ts'

/** Asks a shop without stock how it begins. */
export function StockQuestion({ group }: { group: OpenGroup }) {
  const app = useApp()
  const t = useTexts(groupSheetTexts)
  const { registerUpload } = group
  // Both answers go through here: true for a shop that already runs, false for a fresh one.
  const begin = (isRunning: boolean) => saveShopStartMark(app, isRunning, group.dayTarget?.shopId ?? '')
  const beginWithBill = () => {
    // Nothing waits for the mark to be saved: the photo step starts within the same tap.
    begin(false)
    return group.answerWithPhotos()
  }
  const beginWithRegister = () => {
    begin(true)
    // The empty list means that no page is at hand yet, unlike in sortPhoto, which passes the
    // photo it has loaded.
    return registerUpload?.([])
  }
  return (
    <V2BotCard title={t.openingStockHeading} subtitle={t.firstStep} testId="stock-b1">
      <h4 className={styles.question}>{t.whatKindOfShop}</h4>
      {registerUpload && (
        <Tap className={styles.choice} testId="v2-b1-chal-rahi" onTap={beginWithRegister}>
          {t.alreadyRunning}
          <small>{t.sendTodaysRegister}</small>
        </Tap>
      )}
      <Tap className={styles.choice} testId="v2-b1-nai" onTap={beginWithBill}>
        {t.startingFresh}
        <small>{t.sendFirstBill}</small>
      </Tap>
      <p className={styles.closing}>{useTexts(stockNoticeTexts).sheetsNotReadYet}</p>
    </V2BotCard>
  )
}

export function StockUnderReview() {
  const t = useTexts(groupSheetTexts)
  return (
    <V2BotCard title={t.openingStockHeading} subtitle={t.parkhiIsChecking} testId="stock-parkhi">
      <span className={styles.pill}>{t.underReview}</span>
      <p className={styles.body}>{t.willShowHere}</p>
    </V2BotCard>
  )
}

/**
 * An applied stock alone doesn't bring the line about tonight's sheets: canSell must be true as
 * well.
 */
export function StockSetUp({ stock }: { stock: StockState }) {
  const t = useTexts(groupSheetTexts)
  return (
    <V2BotCard title={t.openingStockHeading} subtitle={t.firstStepDone} testId="stock-laga">
      <h4 className={styles.done}>
        <CheckCircleIcon width={24} />
        {useTexts(stockNoticeTexts).stockIsSetUp}
      </h4>
      {stock.canSell && <p className={styles.note}>{t.sheetsFromTonight}</p>}
    </V2BotCard>
  )
}
