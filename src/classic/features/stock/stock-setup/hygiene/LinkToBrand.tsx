/*
 * Opens a sheet that searches the catalogue for a product's name and links the product to the
 * brand that is tapped. `linkToBrand` creates the `BrandLink`, the sheet drives it, and the sheet
 * closes with the brand's name once the link is confirmed. After that the product is taken out of
 * the review's orphans and the success message appears. If a search finds nothing, the sheet
 * offers to delete the product instead.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { DisplayNameText } from '#classic/kit/names/DisplayNameText.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import type { App } from '#core/App.ts'
import { type MasterBrand, searchMasterBrands } from '#data/stock/brands/searchMasterBrands.ts'
import type { OrphanTenantProduct } from '#data/stock/stock-setup/SmartStockResult.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { ForwardIcon, LinkIcon, SearchIcon } from '#kit/icons.ts'
import { Row } from '#kit/layout/Row.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import shared from '#kit/theme/shared.module.css'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { ReviewState } from '../review/ReviewState.ts'
import styles from '../review/review.module.css'
import { stockSetupTexts } from '../texts/index.ts'
import { BrandLink } from './BrandLink.ts'
import { deleteOrphan } from './deleteOrphan.ts'
import { sizeAndPrice } from './sizeAndPrice.ts'

/**
 * Limit sent along with a search; the sheet draws whatever comes back without cutting it again.
 */
const FOUND = 10

/** Makes a product one of the catalogue's brands, which he chooses. */
export async function linkToBrand(app: App, review: ReviewState, orphan: OrphanTenantProduct): Promise<void> {
  const t = app.get(Bhasha).of(stockSetupTexts)
  // Created outside the sheet, so the chosen brand and the state of the save survive each redraw
  // of `LinkSheet`.
  const link = new BrandLink(app, orphan.productId)
  const name = await showSheet<string>(
    (close) => <LinkSheet review={review} orphan={orphan} link={link} close={close} />,
    { maxHeight: 0.8, testId: 'hygiene-link-sheet' },
  )
  // No name means that no link was confirmed or that the product was deleted from within the
  // sheet. Neither may be announced as linked.
  if (!name) return
  review.removeOrphans([orphan.productId])
  SnackbarHelper.showSuccess(t.linkedTo(name))
}

interface Props {
  review: ReviewState
  orphan: OrphanTenantProduct
  link: BrandLink
  /**
   * Called with a name after a confirmed link, without one after a deletion.
   */
  close: (brandName?: string) => void
}

const LinkSheet = observer(function LinkSheet({ review, orphan, link, close }: Props) {
  const t = useTexts(stockSetupTexts)
  const common = useTexts(commonTexts)
  const app = useApp()
  const { name, size } = orphan
  const [text, setText] = useState(name)
  // Undefined while a search runs, which shows the ring; an empty list means that nothing was
  // found.
  const [found, setFound] = useState<readonly MasterBrand[]>()
  // The text last searched for, kept apart from the field so that the message about no matches
  // doesn't change while somebody types.
  const [sought, setSought] = useState(name)
  // Blank text returns before anything is reset, so the earlier results stay on screen.
  const search = async () => {
    const wanted = text.trim()
    if (!wanted) return
    setFound(undefined)
    setSought(wanted)
    const answer = await searchMasterBrands(app, wanted, { limit: FOUND, size })
    if (!answer.success) SnackbarHelper.showError(failureText(app.get(Bhasha), answer, t.searchFailed))
    // A missing list has to become an empty one, because undefined would keep the ring turning.
    setFound(answer.data ?? [])
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: the product's own name is looked for at once
  useEffect(() => void search(), [])
  const { saving } = link
  // Without a brand, `BrandLink` takes the last one again; that is how the button for another try
  // works. If no name comes back, the sheet stays open and the choice can be repeated.
  const pick = async (brand?: MasterBrand) => {
    const linked = await link.pick(brand)
    if (linked) close(linked)
  }
  // While the save is locked, the field is disabled and the brands can't be tapped, which matches
  // `BrandLink` holding on to its brand during that time. A brand without a `brandId` is listed
  // but can't be tapped, as there is nothing to link to.
  return (
    <div className={styles.sheet}>
      <SheetHead
        title={
          <>
            <LinkIcon width={20} /> {t.linkToMaster(name)}
          </>
        }
      />
      <CustomTextField
        label={t.searchCatalog}
        isLabelHidden
        enterKey="search"
        icon={<SearchIcon width={20} />}
        trailing={<IconButton label={common.search} icon={<ForwardIcon width={20} />} onTap={search} />}
        value={text}
        disabled={saving.locked}
        testId="hygiene-search"
        onChange={setText}
        onSubmit={search}
      />
      {!found && <Ring size={24} />}
      {found?.length === 0 && (
        <>
          <p>{t.noneMatched(sought)}</p>
          <p className={shared.soft14}>
            {t.whatToDo}
            <br />
            {`• ${t.renameIt}`}
            <br />
            {`• ${t.deleteIfUnsold}`}
          </p>
          <CustomButton
            kind="outlined"
            danger
            label={t.deleteThis}
            onTap={async () => {
              // Closes without a name, so `linkToBrand` stops there; if the deletion didn't go
              // through, the sheet stays open.
              if (await deleteOrphan(app, review, orphan)) close()
            }}
          />
        </>
      )}
      {found?.map((brand) => (
        <Found
          key={`${brand.brandId} ${brand.variantId}`}
          brand={brand}
          onTap={saving.locked || !brand.brandId ? undefined : () => pick(brand)}
        />
      ))}
      {saving.state !== 'idle' && (
        <SureButton
          of={saving}
          label={t.link}
          failed={t.linkFailed}
          testId="hygiene-link-again"
          onSave={() => pick()}
        />
      )}
    </div>
  )
})

function Found({ brand, onTap }: { brand: MasterBrand; onTap: (() => unknown) | undefined }) {
  const older = useTexts(olderTexts)
  const { displayName, brandName, boldStart, boldLength, size, mrp = 0, confidence } = brand
  // Confidence is held between 0 and 1 before it becomes a percentage: 0.684 gives 68 and a
  // warning tag, 1.3 gives 100 and a good one, 0.004 gives 0 and no tag.
  const percent = Math.round(Math.min(1, Math.max(0, confidence)) * 100)
  // The start of the bold part is dropped when `displayName` is blank, since it doesn't belong to
  // the name shown in its place.
  return (
    <Row
      line
      title={
        <DisplayNameText
          text={displayName.trim() || brandName || older.unknown}
          boldStart={displayName.trim() ? boldStart : undefined}
          boldLength={boldLength}
          bold={{ fontWeight: 800 }}
          maxLines={2}
        />
      }
      sub={sizeAndPrice(size, mrp)}
      side={percent >= 1 && <Tag tone={percent < 70 ? 'warn' : 'good'} label={`${percent}%`} />}
      testId="hygiene-brand"
      onTap={onTap}
    />
  )
}
