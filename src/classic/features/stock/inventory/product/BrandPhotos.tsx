/*
 * Shows the two label photos of a product and a field for its MRP, next to the price read from the
 * back label. The tiles and the price field share one LabelPhotos object, so a new back photo can
 * change the printed price that the typed one is compared with. Photos go out through labels.take
 * and the price through ProductProvider; after a success either way, onChanged is awaited so that
 * the opener can refresh.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { Section } from '#classic/kit/layout/Section.tsx'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { LabelTile } from '#classic/kit/photos/LabelTile.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { formatExactRupees, rupeesToType } from '#core/money/rupees.ts'
import { typedPrice } from '#core/money/typedPrice.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { type LabelPhotos, labelNews } from '#data/stock/products/LabelPhotos.ts'
import type { Product } from '#data/stock/products/Product.ts'
import { ProductProvider } from '#data/stock/products/ProductProvider.ts'
import { shownPrice } from '#data/stock/products/prices.ts'
import type { LabelFace } from '#data/stock/products/verifyProduct.ts'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { SureFields } from '#kit/forms/SureForm.tsx'
import { useWork } from '#kit/forms/useWork.ts'
import { CameraIcon, CheckCircleIcon, ReceiptIcon } from '#kit/icons.ts'
import { pickLabelPhoto } from '#kit/photos/pickLabelPhoto.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { inventoryTexts } from '../texts/index.ts'
import { openLabels } from './openLabels.ts'
import styles from './product.module.css'

/**
 * The labels object is owned by the caller and must be the same one for both tiles and the price.
 * Without onChanged, the steps that call it simply do nothing.
 */
interface Props {
  product: Product
  labels: LabelPhotos
  onChanged: (() => unknown) | undefined
}

/** Both labels, and the price that stands on the back one. */
export const BrandPhotos = ({ product, labels, onChanged }: Props) => {
  const t = useTexts(inventoryTexts)
  return (
    <Section icon={<CameraIcon />} title={t.photosAndMrp}>
      <p className={styles.soft}>{t.photosExplained}</p>
      <div className={styles.labels}>
        <ProductLabel face="front" labels={labels} onChanged={onChanged} />
        <ProductLabel face="back" labels={labels} onChanged={onChanged} />
      </div>
      <Mrp product={product} labels={labels} onChanged={onChanged} />
    </Section>
  )
}

const ProductLabel = observer(function ProductLabel({
  face,
  labels,
  onChanged,
}: Omit<Props, 'product'> & { face: LabelFace }) {
  const t = useTexts(inventoryTexts)
  const app = useApp()
  // Read inside the observer, so a tile follows its own face through sending and verification.
  const { url, isVerified, isSending } = labels[face]
  const name = t[face]
  // No answer means there is nothing to tell. An error is shown and stops before onChanged, so the
  // opener is only told about a photo that went through.
  const take = async () => {
    const answer = await labels.take(face, app.get(ShopSelectionProvider).selectedShop?.id, pickLabelPhoto)
    if (!answer) return
    const { isError, text } = labelNews(app, face, answer)
    if (isError) return SnackbarHelper.showError(text, 3000)
    SnackbarHelper.showInfo(text, 3000)
    await onChanged?.()
  }
  // Without a picture the tile invites to add one, and a tap takes it; with one, a tap opens the
  // viewer and the caption tells whether the label is verified.
  const caption = !url ? t[face === 'front' ? 'addFront' : 'addBack'] : isVerified ? t.verifiedView : t.viewOrRetake
  return (
    <LabelTile
      name={name}
      of={{ url, isVerified, isSending }}
      caption={caption}
      testId={`label-${face}`}
      retakeTestId={`label-retake-${face}`}
      onTap={() => (url ? openLabels(app, labels, face) : take())}
      onRetake={take}
    />
  )
})

/**
 * Zero and below mean that no price is known and give empty text, so the field starts blank
 * instead of showing 0.
 */
const mrpText = (mrp: number): string => (mrp > 0 ? rupeesToType(mrp) : '')

const Mrp = observer(function Mrp({ product, labels, onChanged }: Props) {
  const t = useTexts(inventoryTexts)
  const older = useTexts(olderTexts)
  const app = useApp()
  // To the paisa: whoever only taps "Save" would else change the price.
  const current = mrpText(shownPrice(product))
  // Takes the current price only on the first render. A later change of the product does not
  // overwrite what the user is typing.
  const [text, type] = useState(current)
  const [wrong, setWrong] = useState('')
  // Each price is an entry of its own.
  const [saving, setSaving] = useState(() => new SureSave(app))
  const work = useWork(() => ({ text }))
  // Unreadable input becomes 0, so the single test for more than 0 covers both an empty field and
  // a typed zero.
  const typed = typedPrice(text) ?? 0
  // Checks the input first, which also clears an earlier complaint, then saves. The three ends
  // differ: an error keeps everything as it is, a pending price is only announced, and any other
  // end counts as saved.
  const save = async () => {
    setWrong(typed > 0 ? '' : t.enterMrp)
    if (!(typed > 0)) return
    const end = await app.get(ProductProvider).updateProductMrp(saving, product.id, typed)
    // Leaving here keeps the same SureSave, so trying again continues that entry instead of making
    // a second one.
    if (end === 'error') return
    setSaving(new SureSave(app))
    // The new price is not in force yet, so the field goes back to the current one and onChanged
    // is not called.
    if (end === 'pending') {
      type(current)
      SnackbarHelper.showInfo(t.mrpAwaits, 3000)
      return
    }
    SnackbarHelper.showSuccess(t.mrpIs(formatExactRupees(typed)), 3000)
    await onChanged?.()
  }
  // Empty when no price was read from a label, which hides the strip. Otherwise a gap of more than
  // 0.5 warns: printed 250 against typed 249 differs by 1 and offers the printed price, while
  // 249.60 differs by 0.40 and counts as a match. Taking the printed price only fills the field,
  // and Save must still be tapped; while the save is locked, the strip cannot be tapped.
  const printed = mrpText(labels.mrp)
  return (
    <>
      <div className={styles.mrp}>
        <SureFields of={saving} work={work}>
          <CustomTextField
            label={t.mrpInRupees}
            prefix="₹ "
            keyboard="decimal"
            filter="decimal2"
            value={text}
            testId="product-mrp"
            onChange={type}
          />
        </SureFields>
        <SureButton
          of={saving}
          label={older.save}
          wrong={wrong}
          refused={({ mayHaveArrived }) => (mayHaveArrived ? t.mrpNotSaved : undefined)}
          testId="product-mrp-save"
          errorTestId="product-mrp-error"
          onSave={save}
        />
      </div>
      {printed &&
        (Math.abs(labels.mrp - typed) > 0.5 ? (
          <Strip
            tone="warn"
            icon={<ReceiptIcon />}
            action={t.takeMrp(formatExactRupees(labels.mrp))}
            testId="product-mrp-use"
            onTap={saving.locked ? undefined : () => type(printed)}
          >
            {[t.printedMrp(formatExactRupees(labels.mrp)), typed > 0 && t.currentMrp(formatExactRupees(typed))]
              .filter(Boolean)
              .join(' · ')}
          </Strip>
        ) : (
          <Strip tone="good" icon={<CheckCircleIcon />} testId="product-mrp-same">
            {t.printedMrpMatches(formatExactRupees(labels.mrp))}
          </Strip>
        ))}
    </>
  )
})
