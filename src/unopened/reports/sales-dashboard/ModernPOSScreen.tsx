/*
 * Draws a sales counter with a search field, category chips, a customer's phone field and a cart
 * panel, around a fixed "No products found" view and a cart that says it is empty. What the user
 * picks lives in four pieces of local state, which change the look of this page and are sent
 * nowhere. The customer button shows or hides the phone field, and the cart is either a panel or a
 * button that opens it, never both at once.
 */
import { useState } from 'react'
import { Page } from '#classic/kit/layout/Page.tsx'
import { StateView } from '#classic/kit/layout/StateView.tsx'
import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { V2SearchField } from '#kit/controls/SearchField.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { CartIcon, CloseIcon, PersonIcon, QrIcon, StockIcon } from '#kit/icons.ts'
import { TopBar } from '#kit/layout/TopBar.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './counter.module.css'

/**
 * Value and label are the same word. The values are typed as plain strings, so the compiler does
 * not notice if the initial 'All' below stops matching an entry here; no chip would then be chosen
 * at the start.
 */
const CATEGORIES = ['All', 'Whiskey', 'Beer', 'Wine', 'Vodka', 'Rum', 'Gin'].map((value) => ({ value, label: value }))

/** A counter without goods: nothing provides them, nor a checkout. */
export default function ModernPOSScreen({ close }: ScreenProps<object, void>) {
  const { haptics } = useApp().platform
  const [category, setCategory] = useState('All')
  const [hasCustomer, setHasCustomer] = useState(false)
  // Kept apart from `hasCustomer`, so hiding the field does not clear it: a number typed before
  // the customer button is switched off is there again when it is switched back on.
  const [customerPhone, setCustomerPhone] = useState('')
  const [isCartOpen, setCartOpen] = useState(false)
  // Builds a tap handler that gives a light haptic and then sets a value fixed at render time.
  // With `hasCustomer` false the customer button gets a handler that sets true, and two taps
  // before the next render both set true instead of cancelling out. Passing a constant, as the
  // cart buttons do, makes a handler that just opens or just closes.
  const toggle = (set: (isOn: boolean) => void, isOn: boolean) => () => {
    haptics.light()
    set(isOn)
  }
  return (
    <Page
      ownScroll
      testId="counter"
      top={
        <TopBar
          look="older"
          title="Point of Sale"
          onBack={close}
          backTestId="counter-back"
          actions={
            <>
              <IconButton
                label="Customer"
                aria-pressed={hasCustomer}
                icon={<PersonIcon width={24} />}
                tone={hasCustomer ? 'var(--accent)' : undefined}
                testId="counter-customer"
                onTap={toggle(setHasCustomer, !hasCustomer)}
              />
              <IconButton label="Scan" haptic="medium" icon={<QrIcon width={24} />} onTap={() => {}} />
            </>
          }
        />
      }
    >
      <div className={styles.sides}>
        <div className={styles.goods}>
          <div className={styles.search}>
            <V2SearchField hint="Search products..." testId="counter-search" />
            {hasCustomer && (
              <CustomTextField
                isLabelHidden
                label="Customer Phone"
                keyboard="tel"
                value={customerPhone}
                testId="counter-phone"
                onChange={setCustomerPhone}
              />
            )}
          </div>
          <ChoiceChips scroll label="Category" items={CATEGORIES} value={category} onPick={setCategory} />
          <StateView
            icon={<StockIcon width={56} />}
            title="No products found"
            text="Try adjusting your search or filters"
          />
        </div>
        {isCartOpen ? (
          <aside className={styles.cart} data-testid="counter-cart">
            <p className={styles.cartHead}>
              <CartIcon width={22} />
              <b>Shopping Cart</b>
              <IconButton
                label="Close cart"
                icon={<CloseIcon width={22} />}
                testId="counter-cart-close"
                onTap={toggle(setCartOpen, false)}
              />
            </p>
            <p className={styles.none}>The cart is empty</p>
          </aside>
        ) : (
          <Tap className={styles.narrow} testId="counter-cart-open" onTap={toggle(setCartOpen, true)}>
            <CartIcon width={22} />
            <span>Cart</span>
          </Tap>
        )}
      </div>
    </Page>
  )
}
