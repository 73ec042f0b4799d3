/*
 * Warns that other rows stand for the same bottle and folds them into the product being shown. The
 * merge has two steps: a preview is fetched first, and only its figures are put before the user
 * for confirmation. Once confirmed and saved, the sheet closes, the outcome is told and onChanged
 * runs. Users who may not manage products see the notice but get no button.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { askSure } from '#classic/kit/forms/askSure.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { tell } from '#classic/kit/stack/tell.tsx'
import { Action } from '#core/async/Action.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { type MergeResult, ProductMergeService } from '#data/stock/products/ProductMergeService.ts'
import { productDisplayName } from '#data/stock/products/productDisplayName.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CopyIcon, ErrorMarkIcon, LinkIcon } from '#kit/icons.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { ProductDetailInput } from '../screens.ts'
import { inventoryTexts } from '../texts/index.ts'
import styles from './product.module.css'

interface Props {
  input: ProductDetailInput
  close: () => void
}

/** Tells of other rows that are this very bottle, and makes one of them. Nothing without such rows. */
export const DuplicateRows = observer(function DuplicateRows({ input, close }: Props) {
  const t = useTexts(inventoryTexts)
  // The list of ids is optional in the input; an empty default leads to the same early return as a
  // list without other rows.
  const { row, duplicateMemberIds = [], onChanged } = input
  const { product } = row
  const app = useApp()
  // One Action per mount; its busy flag drives the button while the preview is being fetched.
  const [review] = useState(() => new Action(app))
  // The list may contain the product itself, which must not be folded into itself. Ids 7 and 9 on
  // product 7 leave 9; a list with 7 alone leaves nothing.
  const duplicateIds = duplicateMemberIds.filter((id) => id !== product.id)
  // Must stay below the hooks above, since React needs the same hooks in the same order on every
  // render.
  if (duplicateIds.length === 0) return null
  const merge = async () => {
    const service = app.get(ProductMergeService)
    // The same object goes to the preview and to the merge, so what is confirmed is what was
    // shown. The product on this sheet is the row that stays.
    const merge = { shopId: app.get(ShopSelectionProvider).selectedShop?.id, canonicalId: product.id, duplicateIds }
    const answer = await review.run(() => service.preview(merge))
    // Without an answer there is nothing to confirm, so it ends here. An answer that failed or
    // carries no data is explained in a dialog instead.
    if (!answer) return
    const { success, data } = answer
    if (!success || !data)
      return tell(t.cannotMerge, failureText(app.get(Bhasha), answer, t.mergeNotShown), {
        icon: <ErrorMarkIcon width={24} color="var(--error)" />,
        testId: 'merge-impossible',
      })
    // Filled by the save below while the dialog is open, and read after it closes, because askSure
    // only tells whether it was done.
    let said = ''
    const isDone = await askSure({
      title: t.askMerge(data.duplicates.length),
      about: <Preview of={data} name={productDisplayName(product)} />,
      yes: t.mergeForGood,
      accent: 'var(--amber-deep)',
      refused: (refusal) => t.mergeFailed(failureText(app.get(Bhasha), refusal, t.mergeUndone)),
      testId: 'merge-yes',
      // The dialog goes by the state returned here; the message of the service is kept aside in
      // said.
      save: async (saving) => {
        said = (await service.merge(saving, merge)) ?? ''
        return saving.state
      },
    })
    // Cancelled or not carried out: the sheet stays open and nobody is told of a change.
    if (!isDone) return
    close()
    // The message of the service comes first; the general text stands in when it sent none.
    SnackbarHelper.showSuccess(said || t.merged)
    await onChanged?.()
  }
  const extra = duplicateIds.length
  return (
    <section className={styles.duplicates} data-testid="product-duplicates">
      <h3>
        <CopyIcon />
        {t.duplicatesOfThis(extra)}
      </h3>
      <p>{t.mergeExplained(extra)}</p>
      {app.get(AuthProvider).may('manageProducts') ? (
        <CustomButton
          accent="var(--amber-deep)"
          icon={<LinkIcon />}
          label={t.reviewAndMerge}
          busy={review.busy}
          testId="product-merge"
          onTap={merge}
        />
      ) : (
        <p>
          <i>{t.onlyManagerMerges}</i>
        </p>
      )}
    </section>
  )
})

/**
 * The name in the preview wins over the one on the sheet, which serves only when the preview has
 * none. The stock line shows the figures before and after as the service counted them, with
 * nothing added up here.
 */
const Preview = ({ of, name }: { of: MergeResult; name: string }) => {
  const t = useTexts(inventoryTexts)
  const older = useTexts(olderTexts)
  const common = useTexts(commonTexts)
  return (
    <div className={styles.preview} data-testid="merge-preview">
      <KeyValue label={t.keep} value={[of.name || name, sizeLabel(of.size)].filter(Boolean).join(' · ')} />
      <b>{t.foldIn}</b>
      <ul>
        {of.duplicates.map(({ name: other = '—', stock }, at) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: rows that are one bottle have one name
          <li key={at}>{`• ${other} (${older.stockOf(String(stock))})`}</li>
        ))}
      </ul>
      <KeyValue line label={common.stock} value={`${of.stockBefore} → ${of.stockAfter}`} testId="merge-stock" />
      <KeyValue label={t.linkedRecords} value={of.linkedRecords} />
      {of.message && <p className={styles.message}>{of.message}</p>}
      <p className={styles.soft}>
        <i>{t.mergeReversible}</i>
      </p>
    </div>
  )
}
