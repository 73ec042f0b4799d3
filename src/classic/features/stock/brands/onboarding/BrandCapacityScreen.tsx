/*
 * Splits one category of the catalogue into bands of size, with a row for each that tells how many
 * brands it has and how many of them are added. The brands arrive as a load made by the screen
 * before, so pulling down refreshes the list that both screens read. A tap on a row opens the
 * selection screen for that band.
 */
import { observer } from 'mobx-react-lite'
import { KindPicture } from '#classic/kit/goods/KindPicture.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { SizeRangeRow } from '#classic/kit/layout/SizeRangeRow.tsx'
import { bandsOf } from '#data/stock/brands/catalogue.ts'
import { kindOf } from '#data/stock/products/goodsKind.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { BeerIcon, BottleIcon, CheckCircleIcon, StockIcon } from '#kit/icons.ts'
import { SectionScreenHeader } from '#kit/layout/TopBar.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { goodsKindName } from '#l10n/goods/goodsKindName.ts'
import { goodsKindTexts } from '#l10n/goods/texts/index.ts'
import { rangeName } from '#l10n/sizes/rangeName.ts'
import { sizeRangeTexts } from '#l10n/sizes/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { brandSelectionScreen, type OnboardingInput } from '../screens.ts'
import { brandTexts } from '../texts/index.ts'
import styles from './onboarding.module.css'

/** How many brands of one category there are in each size. */
export default observer(function BrandCapacityScreen({ close, ...input }: ScreenProps<OnboardingInput>) {
  const t = useTexts(brandTexts)
  const { haptics } = useApp().platform
  const ranges = useTexts(sizeRangeTexts)
  const kinds = useTexts(goodsKindTexts)
  const { category, brands } = input
  const kind = kindOf(category)
  const show = (range: string) => {
    haptics.light()
    // Passes the input on as it came and adds the band's own label as `range`. The title's
    // translated name from `rangeName` is for reading only and must not be passed here.
    return open(brandSelectionScreen, { ...input, range })
  }
  // While `brands` has no value there are no rows, just the tag and the picture. A band that is
  // wholly added is marked as done but can still be opened, as the selection screen also shows the
  // stock of brands already in the shop.
  return (
    <Page
      pad="16px"
      testId="brand-sizes"
      top={<SectionScreenHeader title={t.typeOfCapacity} onBack={close} />}
      onRefresh={brands.load}
    >
      <div className={styles.cards}>
        <div>
          <Tag tone="good" label={goodsKindName(kinds, category)} />
        </div>
        <KindPicture kind={kind} />
        {bandsOf(brands.value ?? [], category).map(({ range, total, added, sizes, isWhole }) => (
          <SizeRangeRow
            key={range.label}
            icon={kind === 'Beer' ? <BeerIcon /> : <BottleIcon />}
            title={rangeName(ranges, range.label)}
            subtitle={sizes.join(', ')}
            done={isWhole}
            metrics={[
              { icon: <StockIcon />, text: t.brands(total) },
              ...(added > 0 ? [{ icon: <CheckCircleIcon className={styles.good} />, text: t.addedCount(added) }] : []),
            ]}
            chip={isWhole ? t.allAdded : t.select}
            chipDone={isWhole}
            testId={`band-${range.order}`}
            onTap={() => show(range.label)}
          />
        ))}
      </div>
    </Page>
  )
})
