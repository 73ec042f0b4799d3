/*
 * Holds the cards for purchases, for cash and bank, and for stock transfers, each a HomeCard whose
 * tap leads to its own page. Only the purchases show figures of the chosen day, so only that card
 * observes the dashboard and needs the day's state. The other two show fixed words and look up
 * what they need when they are tapped.
 */
import { observer } from 'mobx-react-lite'
import { purchaseEntrySetupScreen } from '#classic/features/purchases/purchase-setup/screens.ts'
import { stockTransferRequestScreen } from '#classic/features/stock/transfers/screens.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { AddToCartIcon, BankIcon, CartIcon, HistoryIcon, SwapIcon, WalletIcon } from '#kit/icons.ts'
import { open } from '#kit/stack/open.tsx'
import { snack } from '#kit/stack/snack.ts'
import shared from '#kit/theme/shared.module.css'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { workTexts } from '#l10n/work/texts/index.ts'
import { DashboardProvider } from '#unopened/homes/dashboard/DashboardProvider.ts'
import type { SalesmanDayState } from '../SalesmanDayState.ts'
import { dayAmount } from '../salesmanFigures.ts'
import styles from './cards.module.css'
import { CardAmount, HomeCard } from './HomeCard.tsx'

export const PurchaseCard = observer(function PurchaseCard({ state }: { state: SalesmanDayState }) {
  const { summary, isLoading } = useApp().get(DashboardProvider)
  // A summary that is not there counts as 0, so the hint is shown instead of a number nobody
  // knows. The amount above it is a dash then.
  const count = summary?.purchaseCount ?? 0
  const enter = () => {
    // Has to come before the screen opens: another page may have put another day into the shared
    // filter since.
    state.share()
    return open(purchaseEntrySetupScreen)
  }
  return (
    <HomeCard
      title="PURCHASE SUMMARY"
      icon={<CartIcon />}
      accent="var(--red-deep)"
      button={{ label: 'Add Purchase', icon: <AddToCartIcon /> }}
      testId="home-purchases"
      onTap={enter}
    >
      <CardAmount text={summary && dayAmount(summary.purchaseAmount)} isLoading={isLoading} />
      <span className={shared.soft12}>{count < 1 ? 'Tap to add purchase or view history' : `${count} purchases`}</span>
    </HomeCard>
  )
})

/**
 * These are words with a picture, not buttons of their own. They lie inside the card's button, so
 * a tap on "History" does the same as one anywhere else on the card. "as const" keeps each pair a
 * tuple, with the label a string and the icon an element.
 */
const PARTS = [
  ['Transfer', <SwapIcon key="transfer" />],
  ['Bank Deposit', <BankIcon key="deposit" />],
  ['History', <HistoryIcon key="history" />],
] as const

/**
 * Needs no observer: the selected shop is read at the tap and not while drawing.
 */
export function CashBankCard({ onOpen }: { onOpen: () => unknown }) {
  const app = useApp()
  const { cashAndBank } = useTexts(workTexts)
  const showCash = () => {
    // Cash belongs to a shop. Without one, onOpen is not called and a message says what to do
    // first.
    if (app.get(ShopSelectionProvider).selectedShop) return onOpen()
    snack('Please select a shop first to manage cash', { ms: 4000 })
  }
  return (
    <HomeCard
      title={cashAndBank}
      icon={<WalletIcon />}
      accent="var(--green-deep)"
      testId="home-cash-bank"
      onTap={showCash}
    >
      <span className={shared.soft12}>Transfer cash to your team or submit it to the bank</span>
      <span className={styles.parts}>
        {PARTS.map(([label, icon]) => (
          <span key={label}>
            {icon}
            {label}
          </span>
        ))}
      </span>
    </HomeCard>
  )
}

/**
 * Goes straight to the request, without a check for the shop and without sharing the day.
 */
export const TransferCard = () => (
  <HomeCard
    title="STOCK TRANSFER"
    icon={<SwapIcon />}
    accent="var(--indigo)"
    button={{ label: 'Request Transfer', icon: <SwapIcon /> }}
    testId="home-transfer"
    onTap={() => open(stockTransferRequestScreen)}
  >
    <span className={shared.soft12}>Move stock to another shop (pending approval)</span>
  </HomeCard>
)
