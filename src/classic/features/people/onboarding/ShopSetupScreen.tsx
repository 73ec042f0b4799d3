/*
 * Asks whether a new shop was running already or starts fresh, and closes with the answer. A tap
 * on either card goes through `choose`, which stores the mark for the selected shop, asks for the
 * first bill if the shop is fresh, and then hands the answer to whoever opened the screen. The
 * link below the cards closes it without storing a mark.
 */
import type { ReactNode } from 'react'
import { askForPehlaBill } from '#classic/data/people/shops/pehlaBillMark.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { saveShopStartMark } from '#data/people/shops/shopStartMark.ts'
import { BvLink } from '#kit/controls/BvLink.tsx'
import { NextIcon, ShopIcon, SparkleIcon } from '#kit/icons.ts'
import { BvCard } from '#kit/layout/Card.tsx'
import { Page } from '#kit/layout/Page.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { peopleTexts } from '../texts/index.ts'
import styles from './onboarding.module.css'

export default function ShopSetupScreen({ close }: ScreenProps<object, 'running' | 'fresh'>) {
  const app = useApp()
  const t = useTexts(peopleTexts)
  const choose = (wasRunning: boolean) => {
    // Read at the tap and not at the render, so the mark goes to the shop that is selected when
    // the choice is made.
    const shopId = app.get(ShopSelectionProvider).selectedShop?.id ?? ''
    saveShopStartMark(app, wasRunning, shopId)
    if (!wasRunning) askForPehlaBill(app, shopId)
    // Comes after the marks, because `setUpShop` goes on with this answer: 'running' leads to the
    // stock setup, 'fresh' to the purchase entry.
    close(wasRunning ? 'running' : 'fresh')
  }
  return (
    <Page look="bv">
      <div className={styles.setup}>
        <h1>{t.whatIsShopLike}</h1>
        <p>{t.chooseWayToStock}</p>
        <BadaCard
          icon={<ShopIcon />}
          title={t.alreadyRunning}
          text={t.sendRegisterPhotos}
          testId="shop-setup-chal-rahi"
          onTap={() => choose(true)}
        />
        <BadaCard
          icon={<SparkleIcon />}
          title={t.startingFresh}
          text={t.sendFirstBillPhoto}
          testId="shop-setup-nai"
          onTap={() => choose(false)}
        />
        <div className={styles.later}>
          <BvLink text={t.doItLater} testId="shop-setup-baad-me" onTap={close} />
        </div>
      </div>
    </Page>
  )
}

interface BadaCardProps {
  icon: ReactNode
  title: string
  text: string
  testId: string
  onTap: () => void
}

/**
 * The whole card takes the tap, not just the arrow. The picture is hidden from screen readers,
 * since the title and the text say what the choice means.
 */
const BadaCard = ({ icon, title, text, testId, onTap }: BadaCardProps) => (
  <BvCard pad={16} testId={testId} onTap={onTap}>
    <span className={styles.choice}>
      <span className={styles.picture} aria-hidden="true">
        {icon}
      </span>
      <span className={styles.words}>
        <b>{title}</b>
        {text}
      </span>
      <NextIcon className={styles.next} />
    </span>
  </BvCard>
)
