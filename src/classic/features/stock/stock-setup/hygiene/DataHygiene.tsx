/*
 * Lists the review's unlinked products and the brand names its audit found missing, and offers
 * ways out for a product: link it, delete it, or let the server link several in one go. The
 * `ReviewState` passed in is the shared store: the linking and deleting helpers receive it, and
 * the sheet, being an observer, redraws when observable state it has read changes. Refreshing
 * replaces the orphans alone; the missing brands are still read from the audit in the review's
 * result.
 */
import { observer } from 'mobx-react-lite'
import { StateView } from '#classic/kit/layout/StateView.tsx'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { getSetupAudit } from '#data/stock/stock-setup/setupCalls.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { CheckCircleIcon, DeleteIcon, RefreshIcon } from '#kit/icons.ts'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import shared from '#kit/theme/shared.module.css'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { ReviewState } from '../review/ReviewState.ts'
import styles from '../review/review.module.css'
import { stockSetupTexts } from '../texts/index.ts'
import { autoLink } from './autoLink.tsx'
import { deleteOrphan } from './deleteOrphan.ts'
import { linkToBrand } from './LinkToBrand.tsx'
import { sizeAndPrice } from './sizeAndPrice.ts'

/** The firm's products that are no brand of the catalogue: linked, deleted, or left. */
export const openDataHygiene = (review: ReviewState): Promise<void> =>
  showSheet(() => <DataHygiene review={review} />, { testId: 'ai-stock-hygiene-sheet' })

const DataHygiene = observer(function DataHygiene({ review }: { review: ReviewState }) {
  const t = useTexts(stockSetupTexts)
  const older = useTexts(olderTexts)
  const common = useTexts(commonTexts)
  const app = useApp()
  const { orphans } = review
  const { categoryId, size } = review.of.choices
  // A result without an audit counts as no missing brands, so the sheet then depends on the
  // orphans alone.
  const missing = review.of.result.audit?.missingMasterBrands ?? []
  // Row keys are compared with product ids. With orphans A, B, C and rows keyed B, C, D, `here` is
  // 2 and the strip speaks of 2 out of 3; at 0 the strip is left out.
  const keys = new Set(review.rows.map(({ key }) => key))
  const here = orphans.filter(({ productId }) => keys.has(productId)).length
  // Asks with the category and size the review was made for, so the new list covers the same range
  // as the rows. Without an audit in the answer the old orphans stay and an error is shown;
  // emptying them instead could make the sheet claim that everything is linked.
  const refresh = async () => {
    const audit = await getSetupAudit(app, { categoryId, size })
    if (audit) review.setOrphans(audit.orphanProducts)
    else SnackbarHelper.showError(t.refreshFailed)
  }
  // Auto-link is offered from two orphans on; a single one is handled by the buttons in its own
  // row. The 'sheet' argument keeps `autoLink` from adding its hint to tap the banner, which makes
  // sense on the card alone.
  return (
    <div className={styles.sheet}>
      <SheetHead title={t.dataHygiene} />
      <div className={styles.use}>
        <IconButton label={common.refresh} icon={<RefreshIcon width={22} />} testId="hygiene-refresh" onTap={refresh} />
        {orphans.length > 1 && (
          <CustomButton
            kind="outlined"
            minHeight={44}
            label={t.autoLink}
            testId="hygiene-auto-link"
            onTap={() => autoLink(app, review, 'sheet')}
          />
        )}
      </div>
      {here > 0 && (
        <Strip tone="guess" testId="hygiene-here">
          {t.appearHere(here, orphans.length)}
        </Strip>
      )}
      {orphans.length > 0 && <h3>{t.unlinkedProducts(orphans.length)}</h3>}
      {orphans.map((orphan) => (
        <div key={orphan.productId} className={styles.orphan} data-testid="hygiene-product">
          <p>
            <b>{orphan.name}</b>
            <small>{sizeAndPrice(orphan.size, orphan.mrp)}</small>
          </p>
          <CustomButton
            kind="outlined"
            minHeight={44}
            label={t.link}
            testId="hygiene-link"
            onTap={() => linkToBrand(app, review, orphan)}
          />
          <IconButton
            label={older.delete}
            icon={<DeleteIcon width={22} />}
            tone="var(--error)"
            testId="hygiene-delete"
            onTap={() => deleteOrphan(app, review, orphan)}
          />
        </div>
      ))}
      {missing.length > 0 && (
        <>
          <h3>{t.notInCatalog(missing.length)}</h3>
          <p className={styles.chips}>
            {missing.map((brand) => (
              <Tag key={brand} label={brand} />
            ))}
          </p>
          <p className={shared.soft14}>{t.notInCatalogExplained}</p>
        </>
      )}
      {orphans.length + missing.length === 0 && <StateView icon={<CheckCircleIcon width={40} />} text={t.allLinked} />}
    </div>
  )
})
