/*
 * Names the shops in view and opens the choice of others. The label is worked out anew from the
 * home's state at each drawing, and the same state decides whether a tap does anything.
 */
import { observer } from 'mobx-react-lite'
import { Tap } from '#kit/controls/Tap.tsx'
import { DropDownIcon, ShopIcon } from '#kit/icons.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { onHome } from './onHome.ts'
import { useHome } from './useHome.ts'
import styles from './V2ShopScopeButton.module.css'
import { useWideLayout } from './wideLayout.ts'
import { INBOX } from './workspaces.ts'

/** Which shops are in view; a tap chooses others. */
export const V2ShopScopeButton = observer(function V2ShopScopeButton() {
  const { home, actions } = useHome()
  const t = useTexts(commonTexts)
  // Under a large title it is one of two things in the bar; beside a small one it needs a frame.
  const isWide = useWideLayout()
  const { shops, shopsKnown, isSingleShop, singleShop, scopeShop } = home
  // Somebody who could see several shops but has just one reads its name instead of the text for
  // all shops.
  const onlyShop = shops.length === 1 ? shops[0] : undefined
  // Shops not known yet give '…' or all shops, and an empty list the plain word for shop. With
  // three shops and none in scope it says all shops; with one in scope, its name.
  const label = !shopsKnown
    ? isSingleShop
      ? '…'
      : t.allShops
    : shops.length === 0
      ? t.shop
      : isSingleShop
        ? (singleShop?.name ?? t.shop)
        : ((scopeShop ?? onlyShop)?.name ?? t.allShops)
  // With no shops the choice still opens for whoever may add one.
  const mayChoose = shopsKnown && (shops.length > 0 || actions.mayAddShop)
  return (
    <Tap
      className={styles.button}
      data-plain={!isWide || home.workspace === INBOX || undefined}
      aria-label={`${t.shop}: ${label}`}
      testId="v2-scope-button"
      onTap={mayChoose ? onHome(actions.pickScope) : undefined}
    >
      <ShopIcon width={20} />
      <span className={styles.label} data-testid="v2-scope-label" data-lines="2">
        {label}
      </span>
      <DropDownIcon width={22} />
    </Tap>
  )
})
