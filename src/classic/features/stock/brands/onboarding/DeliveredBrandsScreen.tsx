/*
 * Loads the brands that the selected shop may take and narrows them to one kind of goods if a kind
 * is given. As soon as that list has an entry, the selection screen takes over with no category or
 * range, marked as a delivery. Until then a page of its own shows how the load stands: under way,
 * failed with its reason, or empty.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { Page } from '#classic/kit/layout/Page.tsx'
import { Load } from '#core/async/Load.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { BrandOnboardingService } from '#data/stock/brands/BrandOnboardingService.ts'
import { categoryOf } from '#data/stock/brands/catalogue.ts'
import { kindOf, type SaleKind } from '#data/stock/products/goodsKind.ts'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { SectionScreenHeader } from '#kit/layout/TopBar.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { brandTexts } from '../texts/index.ts'
import BrandSelectionScreen from './BrandSelectionScreen.tsx'

/** All brands in one list: a bill names whisky beside rum, in every size. */
export default observer(function DeliveredBrandsScreen({ kind, close }: ScreenProps<{ kind?: SaleKind }, true>) {
  const t = useTexts(brandTexts)
  const { retry } = useTexts(commonTexts)
  const { selectedShop, ensureLoaded } = useApp().get(ShopSelectionProvider)
  useEffect(() => void ensureLoaded(), [ensureLoaded])
  // undefined as long as no shop is selected; the id is among the load's dependencies, so a shop
  // that comes later has its own list.
  const shopId = selectedShop?.id
  const brands = useLoad(
    (app) =>
      new Load(app, async () => {
        const answer = await app.get(BrandOnboardingService).getAvailableBrands(shopId)
        // Without a kind every brand stays. An answer without data goes on as it is, so a failure
        // isn't mistaken for an empty list.
        return answer.data?.filter((brand) => !kind || kindOf(categoryOf(brand) ?? '') === kind) ?? answer
      }),
    [shopId, kind],
  )
  // What was ticked earlier is found again only in a list that is there.
  if (brands.value?.length)
    return <BrandSelectionScreen {...{ shopId, brands, kind, close }} category="" range="" forDelivery />
  // The child draws nothing, because a list with entries has already returned above.
  return (
    <Page pad="16px" top={<SectionScreenHeader title={t.selectBrands} onBack={close} />}>
      <LoadView of={brands} failed={t.notLoaded} saysWhy retry={retry} empty={t.noneAvailable}>
        {() => null}
      </LoadView>
    </Page>
  )
})
