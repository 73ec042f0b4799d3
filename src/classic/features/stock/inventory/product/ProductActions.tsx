/*
 * Offers the adjusting, editing and deleting of one product. Adjusting is left to the caller,
 * editing replaces the sheet with another screen, and deleting first looks up the bottles in the
 * shops so that the confirmation can show what is at stake. The permission is not checked here, so
 * the caller must draw this only for those who may manage products.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { editBrandVariantScreen } from '#classic/features/stock/brands/screens.ts'
import { askSure } from '#classic/kit/forms/askSure.tsx'
import { Section } from '#classic/kit/layout/Section.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { Action } from '#core/async/Action.ts'
import { editModelOf } from '#data/stock/brands/BrandVariantEditModel.ts'
import type { Product } from '#data/stock/products/Product.ts'
import { ProductProvider } from '#data/stock/products/ProductProvider.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { bottlesInShops } from '#data/stock/stock-changes/StockUpdateRequest.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { DeleteIcon, EditIcon, StockIcon } from '#kit/icons.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { open } from '#kit/stack/open.tsx'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { inventoryTexts } from '../texts/index.ts'
import styles from './product.module.css'

/**
 * Only a completed edit calls onChanged; adjusting goes through onAdjust.
 */
interface Props {
  product: Product
  onAdjust: () => void
  onChanged: (() => unknown) | undefined
  /** The sheet's own. */
  close: () => void
}

/** For whoever may manage products. */
export const ProductActions = observer(function ProductActions({ product, onAdjust, onChanged, close }: Props) {
  const t = useTexts(inventoryTexts)
  const older = useTexts(olderTexts)
  const common = useTexts(commonTexts)
  const app = useApp()
  const adjust = () => {
    app.platform.haptics.medium()
    onAdjust()
  }
  // The sheet closes before the editor opens, so the two do not lie on top of each other. Leaving
  // the editor without a truthy result skips onChanged.
  const edit = async () => {
    close()
    if (await open(editBrandVariantScreen, { model: editModelOf(product), product })) await onChanged?.()
  }
  // Kept for the life of the component; its busy flag marks the delete button while the shops are
  // looked up.
  const [looking] = useState(() => new Action(app))
  const remove = async () => {
    // Without an answer no dialog opens, so nobody is asked to delete without seeing the stock. An
    // empty list is an answer and goes on.
    const shops = await looking.run(() => bottlesInShops(app, product.id))
    if (!shops) return
    // isNoBetter is set unless every shop is known to hold 0 bottles. Counts of 0 and 0 leave it
    // false; 0 and 4 set it, and so does an unknown count, because undefined is not 0 either and
    // is shown as a dash. An empty list sets it too, as it proves nothing about the stock.
    const isGone = await askSure({
      title: t.deleteProduct,
      text: t.askDelete([product.name, sizeLabel(product.size)].filter(Boolean).join(' · ')),
      about: (
        <>
          <p>{t.deletedEverywhere}</p>
          <div data-testid="product-delete-shops">
            {shops.map(({ id, name, bottles = '—' }) => (
              <KeyValue key={id} label={name} value={bottles} />
            ))}
          </div>
          <p className={styles.soft}>{older.cannotBeUndone}</p>
        </>
      ),
      yes: older.delete,
      no: t.keepProduct,
      isNoBetter: shops.length === 0 || shops.some(({ bottles }) => bottles !== 0),
      danger: true,
      failed: t.notDeleted,
      testId: 'product-delete-yes',
      // deleteProduct records its outcome in saving, and the dialog reads the state from there.
      save: async (saving) => {
        await app.get(ProductProvider).deleteProduct(saving, product.id)
        return saving.state
      },
    })
    // The sheet closes only after the product is gone; on a cancel it stays with the product still
    // in it.
    if (!isGone) return
    close()
    SnackbarHelper.showSuccess(t.deleted)
  }
  return (
    <Section title={t.quickActions}>
      <div className={styles.actions}>
        <CustomButton
          icon={<StockIcon />}
          label={t.adjustStock}
          accent="var(--green-deep)"
          testId="product-adjust"
          onTap={adjust}
        />
        <CustomButton icon={<EditIcon />} label={common.editDetails} testId="product-edit" onTap={edit} />
      </div>
      <CustomButton
        kind="outlined"
        danger
        icon={<DeleteIcon />}
        label={t.deleteProduct}
        busy={looking.busy}
        testId="product-delete"
        onTap={remove}
      />
    </Section>
  )
})
