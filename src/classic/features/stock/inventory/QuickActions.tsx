/*
 * Draws the floating button of the inventory and whatever it leads to, which depends on the role.
 * A salesman's tap opens brand onboarding directly; any other role gets a sheet of tiles. A tile
 * doesn't act by itself: it passes a function to `pick`, the sheet resolves with that function,
 * and the button's handler runs it afterwards. Functions that open a screen also reload the shared
 * GridState, two of them only when the screen reports a success.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, useEffect, useState } from 'react'
import { stockManagementScreen } from '#classic/features/purchases/stock-purchases/screens.ts'
import { brandCatalogScreen, brandOnboardingScreen, customBrandScreen } from '#classic/features/stock/brands/screens.ts'
import { productChangeApprovalScreen } from '#classic/features/stock/stock-changes/screens.ts'
import { ModernFAB } from '#classic/kit/controls/ModernFAB.tsx'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { readRole } from '#core/access/roles.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { StockPurchaseProvider } from '#data/stock/purchases/StockPurchaseProvider.ts'
import { Tag, type Tone } from '#kit/controls/Tag.tsx'
import { AddShopIcon, LightningIcon, LorryIcon, PaperIcon, ShopIcon, WaitingIcon, WarningIcon } from '#kit/icons.ts'
import { Row } from '#kit/layout/Row.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import type { Door } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { GridState } from './GridState.ts'
import { inventoryTexts } from './texts/index.ts'

/** What can be done beside looking. A salesman has one thing alone. */
export const GridActions = observer(function GridActions({ state }: { state: GridState }) {
  const t = useTexts(inventoryTexts)
  const { brandOnboarding } = useTexts(olderTexts)
  const { user } = useApp().get(AuthProvider)
  // The role alone decides between the two buttons; the sheet then checks a permission of its own
  // for the tile of pending changes.
  if (readRole(user?.role) !== 'salesman') {
    const ask = async () => {
      const act = await showSheet<Act>((pick) => <QuickActions state={state} pick={pick} />, {
        heights: [0.4, 0.6, 0.9],
        start: 1,
        testId: 'quick-actions',
      })
      // `act` is undefined when the sheet is closed without a pick, and then nothing happens.
      // Running it here, after the await, keeps a new screen from opening while the sheet still
      // waits for its answer.
      await act?.()
    }
    return <ModernFAB label={t.quickActions} icon={<LightningIcon />} testId="inventory-actions" onTap={ask} />
  }
  return (
    <ModernFAB
      label={brandOnboarding}
      icon={<ShopIcon />}
      color="var(--indigo)"
      testId="inventory-actions"
      onTap={() => openAndReload(brandOnboardingScreen, state)}
    />
  )
})

/**
 * The sheet's answer is the work itself, not a name to be looked up, so a new tile needs no change
 * in GridActions. The result is ignored, though a promise is awaited.
 */
type Act = () => unknown

/** Goods, prices or bottles may be others afterwards. */
async function openAndReload(door: Door<object, unknown>, state: GridState) {
  // Reloads whatever the screen answers, since it may have changed goods without reporting it. The
  // reload isn't awaited, so the caller is done as soon as the screen is.
  await open(door)
  void state.load()
}

const QuickActions = observer(function QuickActions({ state, pick }: { state: GridState; pick: (act: Act) => void }) {
  const t = useTexts(inventoryTexts)
  const { brandOnboarding } = useTexts(olderTexts)
  const app = useApp()
  // Made once for each opening of the sheet. `total` is read during render, so the tag on the
  // purchases tile can appear after the sheet is already up.
  const [purchases] = useState(() => app.get(StockPurchaseProvider).pendingApprovals())
  // `load` and `stop` belong together: closing the sheet unmounts this component and stops what
  // was begun here.
  useEffect(() => {
    void purchases.load()
    return purchases.stop
  }, [purchases])
  // Also read in this observer's render. At 0 the tile is left out; at 3 it shows 3 both in its
  // sentence and in its tag.
  const { lowStockCount } = state
  // Works in two steps: the call takes the door while the tiles are drawn, and the function it
  // returns runs after the sheet. Leaving the door without its `true` means nothing was added, so
  // the grid isn't loaded again.
  const addFrom = (door: Door<object, true>) => async () => {
    if (await open(door)) void state.load()
  }
  return (
    <>
      <SheetHead title={t.quickActions} />
      <Tile
        icon={<PaperIcon />}
        title={t.browseCatalog}
        sub={t.onboardFromCatalog}
        onTap={() => pick(addFrom(brandCatalogScreen))}
      />
      <Tile
        icon={<AddShopIcon />}
        title={t.createBrand}
        sub={t.addWithVariants}
        onTap={() => pick(addFrom(customBrandScreen))}
      />
      <Tile
        icon={<LorryIcon />}
        title={t.stockPurchases}
        sub={t.approvalsAndHistory}
        count={purchases.total > 0 ? t.waiting(purchases.total) : undefined}
        testId="quick-purchases"
        onTap={() => pick(() => openAndReload(stockManagementScreen, state))}
      />
      <Tile
        icon={<ShopIcon />}
        title={brandOnboarding}
        sub={t.addToYourShop}
        onTap={() => pick(() => openAndReload(brandOnboardingScreen, state))}
      />
      {lowStockCount > 0 && (
        <Tile
          icon={<WarningIcon />}
          title={t.lowStockAlerts}
          sub={t.needAttention(lowStockCount)}
          count={String(lowStockCount)}
          tone="bad"
          testId="quick-low"
          onTap={() => pick(state.showLow)}
        />
      )}
      {app.get(AuthProvider).may('reviewProductChanges') && (
        <Tile
          icon={<WaitingIcon />}
          title={t.pendingChanges}
          sub={t.pendingChangesAre}
          testId="quick-prices"
          onTap={() => pick(() => openAndReload(productChangeApprovalScreen, state))}
        />
      )}
    </>
  )
})

interface TileProps {
  icon: ReactNode
  title: string
  sub: string
  /** How many wait. */
  count?: string | undefined
  /**
   * Colours the tag of `count` and has no effect without one.
   */
  tone?: Tone
  testId?: string
  onTap: () => unknown
}

/**
 * Takes out what it has to dress up and passes the rest, `title`, `sub`, `testId` and `onTap`, to
 * Row as it is. Without a count `side` is undefined and no tag is drawn.
 */
const Tile = ({ icon, count, tone = 'warn', ...row }: TileProps) => (
  <Row
    {...row}
    line
    chevron
    minHeight={64}
    lead={<IconBox icon={icon} tone="var(--accent)" fill="var(--accent-wash)" />}
    side={count && <Tag label={count} tone={tone} shape="pill" />}
  />
)
