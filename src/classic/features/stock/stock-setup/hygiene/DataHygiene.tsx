import { observer } from 'mobx-react-lite'
import { getSetupAudit } from '#classic/data/stock/stock/setupCalls.ts'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { Button } from '#kit/controls/Button.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { CheckCircleIcon, DeleteIcon, RefreshIcon } from '#kit/icons.ts'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import { showSheet } from '#kit/stack/showSheet.ts'
import { useApp } from '#l10n/useApp.ts'
import type { ReviewState } from '../review/ReviewState.ts'
import styles from '../review/review.module.css'
import { autoLink } from './autoLink.tsx'
import { deleteOrphan } from './deleteOrphan.ts'
import { linkToBrand } from './LinkToBrand.tsx'
import { sizeAndPrice } from './sizeAndPrice.ts'

/** The firm's products that are no brand of the catalogue: linked, deleted, or left. */
export const openDataHygiene = (review: ReviewState): Promise<void> =>
  showSheet(() => <DataHygiene review={review} />, { look: 'older', testId: 'ai-stock-hygiene-sheet' })

const DataHygiene = observer(function DataHygiene({ review }: { review: ReviewState }) {
  const app = useApp()
  const { orphans } = review
  const { categoryId, size } = review.of.choices
  const missing = review.of.result.audit?.missingMasterBrands ?? []
  const keys = new Set(review.rows.map(({ key }) => key))
  const here = orphans.filter(({ productId }) => keys.has(productId)).length
  const refresh = async () => {
    const audit = await getSetupAudit(app, { categoryId, size })
    if (audit) review.setOrphans(audit.orphanProducts)
    else SnackbarHelper.showError('Refresh failed')
  }
  return (
    <div className={styles.sheet}>
      <SheetHead title="Data hygiene" />
      <div className={styles.use}>
        <IconButton
          label="Refresh"
          icon={<RefreshIcon width={22} height={22} aria-hidden="true" />}
          testId="hygiene-refresh"
          onTap={refresh}
        />
        {orphans.length > 1 && (
          <Button
            look="older"
            kind="outlined"
            minHeight={44}
            label="Auto-link"
            testId="hygiene-auto-link"
            onTap={() => autoLink(app, review, 'sheet')}
          />
        )}
      </div>
      {here > 0 && (
        <Strip tone="guess" testId="hygiene-here">
          {here} of {orphans.length} appear in this register — fixing them improves the current extraction
        </Strip>
      )}
      {orphans.length > 0 && (
        <h3>
          {orphans.length} unlinked product{orphans.length === 1 ? '' : 's'}
        </h3>
      )}
      {orphans.map((orphan) => (
        <div key={orphan.productId} className={styles.orphan} data-testid="hygiene-product">
          <p>
            <b>{orphan.name}</b>
            <small>{sizeAndPrice(orphan.size, orphan.mrp)}</small>
          </p>
          <Button
            look="older"
            kind="outlined"
            minHeight={44}
            label="Link"
            testId="hygiene-link"
            onTap={() => linkToBrand(app, review, orphan)}
          />
          <IconButton
            label="Delete"
            icon={<DeleteIcon width={22} height={22} aria-hidden="true" />}
            tone="var(--error)"
            testId="hygiene-delete"
            onTap={() => deleteOrphan(app, review, orphan)}
          />
        </div>
      ))}
      {missing.length > 0 && (
        <>
          <h3>
            {missing.length} OCR brand{missing.length === 1 ? '' : 's'} not in master catalog
          </h3>
          <p className={styles.chips}>
            {missing.map((brand) => (
              <Tag key={brand} label={brand} />
            ))}
          </p>
          <p className={styles.soft}>
            These brands weren't found in the regulator catalog. Check for typos, or request the brand be added to the
            master.
          </p>
        </>
      )}
      {orphans.length + missing.length === 0 && (
        <StateView look="older" icon={<CheckCircleIcon width={40} height={40} />} text="All products linked" />
      )}
    </div>
  )
})
