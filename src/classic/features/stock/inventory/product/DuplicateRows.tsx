import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { countOf } from '#classic/core/text/countOf.ts'
import { type MergeResult, ProductMergeService } from '#classic/data/stock/products/ProductMergeService.ts'
import { productDisplayName } from '#classic/data/stock/products/productDisplayName.ts'
import { askSure } from '#classic/kit/forms/askSure.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { tell } from '#classic/kit/stack/tell.tsx'
import { Action } from '#core/async/Action.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { Button } from '#kit/controls/Button.tsx'
import { CopyIcon, ErrorMarkIcon, LinkIcon } from '#kit/icons.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { useApp } from '#l10n/useApp.ts'
import type { ProductDetailInput } from '../screens.ts'
import styles from './product.module.css'

interface Props {
  input: ProductDetailInput
  close: () => void
}

/** Tells of other rows that are this very bottle, and makes one of them. Nothing without such rows. */
export const DuplicateRows = observer(function DuplicateRows({ input, close }: Props) {
  const { row, duplicateMemberIds = [], onChanged } = input
  const { product } = row
  const app = useApp()
  const [review] = useState(() => new Action(app))
  const duplicateIds = duplicateMemberIds.filter((id) => id !== product.id)
  if (duplicateIds.length === 0) return null
  const merge = async () => {
    const service = app.get(ProductMergeService)
    const merge = { shopId: app.get(ShopSelectionProvider).selectedShop?.id, canonicalId: product.id, duplicateIds }
    const answer = await review.run(() => service.preview(merge))
    if (!answer) return
    const { success, data, message } = answer
    if (!success || !data)
      return tell('Cannot merge', message || 'Could not preview the merge.', {
        icon: <ErrorMarkIcon width={24} height={24} color="var(--error)" aria-hidden="true" />,
        testId: 'merge-impossible',
      })
    let said = ''
    const isDone = await askSure({
      title: `Merge ${countOf(data.duplicates.length, 'duplicate')}?`,
      about: <Preview of={data} name={productDisplayName(product)} />,
      yes: 'Merge permanently',
      no: 'Cancel',
      accent: 'var(--amber-deep)',
      refused: ({ message: why }) =>
        `Merge failed — nothing changed. ${why || 'The merge was rolled back. No data changed.'}`,
      testId: 'merge-yes',
      save: async (saving) => {
        said = (await service.merge(saving, merge)) ?? ''
        return saving.state
      },
    })
    if (!isDone) return
    close()
    SnackbarHelper.showSuccess(said || 'Duplicates merged.')
    await onChanged?.()
  }
  const extra = duplicateIds.length
  return (
    <section className={styles.duplicates} data-testid="product-duplicates">
      <h3>
        <CopyIcon aria-hidden="true" />
        {countOf(extra, 'duplicate row')} for this product
      </h3>
      <p>
        This SKU exists as {countOf(extra, 'extra row')} from earlier Stock Setup runs. Merging folds their stock into
        this one row and re-points every linked sale / purchase record. You will see an exact preview before anything
        changes — nothing is automatic.
      </p>
      {app.get(AuthProvider).may('manageProducts') ? (
        <Button
          look="older"
          accent="var(--amber-deep)"
          icon={<LinkIcon aria-hidden="true" />}
          label="Review & merge duplicates"
          busy={review.busy}
          testId="product-merge"
          onTap={merge}
        />
      ) : (
        <p>
          <i>Only a manager or admin can merge duplicates.</i>
        </p>
      )}
    </section>
  )
})

const Preview = ({ of, name }: { of: MergeResult; name: string }) => (
  <div className={styles.preview} data-testid="merge-preview">
    <KeyValue label="Keep" value={[of.name || name, of.size].filter(Boolean).join(' · ')} />
    <b>Fold in:</b>
    <ul>
      {of.duplicates.map(({ name: other = '—', stock }, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: rows that are one bottle have one name
        <li key={at}>
          • {other} ({stock} in stock)
        </li>
      ))}
    </ul>
    <KeyValue line label="Stock" value={`${of.stockBefore} → ${of.stockAfter}`} testId="merge-stock" />
    <KeyValue label="Linked records moved" value={of.linkedRecords} />
    {of.message && <p className={styles.message}>{of.message}</p>}
    <p className={styles.soft}>
      <i>The duplicate rows are soft-deleted (not destroyed). The merge is audited and reversible.</i>
    </p>
  </div>
)
