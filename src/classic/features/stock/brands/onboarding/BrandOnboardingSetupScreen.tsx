/*
 * Loads the brands available to the selected shop and shows a card for each category, with its
 * total and how many are added. The load itself, not a copy of its list, is handed to the next
 * screen, so a refresh there shows here too. Beer leads straight to the selection of brands, the
 * other kinds to the choice of a size first.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { KindPicture } from '#classic/kit/goods/KindPicture.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { Load } from '#core/async/Load.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { BrandOnboardingService } from '#data/stock/brands/BrandOnboardingService.ts'
import { type CategoryCard, categoryCards } from '#data/stock/brands/catalogue.ts'
import { kindOf } from '#data/stock/products/goodsKind.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { BellIcon, CheckCircleIcon, GlassIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { SectionScreenHeader } from '#kit/layout/TopBar.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { goodsKindName } from '#l10n/goods/goodsKindName.ts'
import { goodsKindTexts } from '#l10n/goods/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { brandCapacityScreen, brandSelectionScreen } from '../screens.ts'
import { brandTexts } from '../texts/index.ts'
import styles from './onboarding.module.css'

/** The brands of the catalogue by category, and how many of each the selected shop has. */
export default observer(function BrandOnboardingSetupScreen({ close }: ScreenProps<object, true>) {
  const t = useTexts(brandTexts)
  const common = useTexts(commonTexts)
  const { brandOnboarding } = useTexts(olderTexts)
  const { selectedShop, ensureLoaded } = useApp().get(ShopSelectionProvider)
  // `ensureLoaded` is called without its object and is the effect's dependency, so it must be
  // bound and stay the same function between renders. `void` keeps its return value from React,
  // which would take it for a cleanup.
  useEffect(() => void ensureLoaded(), [ensureLoaded])
  const shopId = selectedShop?.id
  // The added counts belong to one shop, so `shopId` is a dependency. It is undefined until a shop
  // is selected, and the load is made with that value until then.
  const brands = useLoad(
    (app) => new Load(app, () => app.get(BrandOnboardingService).getAvailableBrands(shopId)),
    [shopId],
  )
  const enter = async (category: string) => {
    const input = { shopId, brands, category }
    // Beer has no band to choose, so the sizes screen is passed over.
    if (kindOf(category) === 'Beer') return open(brandSelectionScreen, { ...input, range: '' })
    // Waits until the sizes screen is closed and then loads again: brands may have been added
    // further in, and the counts on the cards would otherwise be out of date.
    await open(brandCapacityScreen, input)
    return brands.load()
  }
  return (
    <Page
      pad="16px"
      testId="brand-onboarding"
      top={
        <SectionScreenHeader
          title={brandOnboarding}
          subtitle={selectedShop?.name}
          onBack={close}
          actions={<BellIcon className={styles.bell} />}
        />
      }
      onRefresh={brands.load}
    >
      <LoadView of={brands} failed={t.notLoaded} saysWhy retry={common.retry} empty={t.noneAvailable}>
        {(all) => (
          <div className={styles.cards}>
            {categoryCards(all).map((card) => (
              <Category key={card.name} card={card} onTap={() => enter(card.name)} />
            ))}
          </div>
        )}
      </LoadView>
    </Page>
  )
})

/**
 * `name` stays as the catalogue has it for the picture, the test id and the next screen; only the
 * heading goes through `goodsKindName`. A translated name must not reach `enter`, which looks up
 * the kind by it.
 */
function Category({ card: { name, total, added }, onTap }: { card: CategoryCard; onTap: () => unknown }) {
  const t = useTexts(brandTexts)
  const kinds = useTexts(goodsKindTexts)
  const { haptics } = useApp().platform
  // Returns what `onTap` gives, so that the promise of `enter` reaches the card.
  const tap = () => {
    haptics.light()
    return onTap()
  }
  return (
    <Card testId={`category-${name}`} onTap={tap}>
      <KindPicture kind={kindOf(name)}>
        <Tag ink="var(--on-accent)" fill="var(--green-deep)" label={t.brands(total)} />
      </KindPicture>
      <span className={styles.category}>
        <b>{goodsKindName(kinds, name)}</b>
        <span>
          <GlassIcon />
          {t.brands(total)}
          {added > 0 && (
            <>
              <CheckCircleIcon className={styles.good} />
              {t.addedCount(added)}
            </>
          )}
        </span>
      </span>
    </Card>
  )
}
