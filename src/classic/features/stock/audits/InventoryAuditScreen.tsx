/*
 * Lets the user count bottles product by product for the running audit and submit what was
 * counted. Products loads the searchable list for the audit's shop, and each row writes its count
 * into ActiveAudit through countProduct. The summary and the submit foot read from that same
 * object, so they follow the typing without being told. The list merely supplies products and
 * expected quantities; the counts are held apart from it, by product id, and so outlast a search
 * that hides their rows.
 */
import { observer } from 'mobx-react-lite'
import { type CSSProperties, useMemo, useState } from 'react'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { CollapsibleSummary } from '#classic/kit/layout/CollapsibleSummary.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { Stat } from '#classic/kit/layout/Stat.tsx'
import { StateView } from '#classic/kit/layout/StateView.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { fillOf, inkOf } from '#classic/kit/theme/tones.ts'
import { debounce } from '#core/async/debounce.ts'
import { keptAnyway } from '#core/drafts/Work.ts'
import { ActiveAudit } from '#data/stock/audits/ActiveAudit.ts'
import type { InventoryAuditItem } from '#data/stock/audits/AuditSession.ts'
import { wholeRupees } from '#data/stock/audits/auditFigures.ts'
import { itemsToCount } from '#data/stock/audits/auditPages.ts'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { V2SearchField } from '#kit/controls/SearchField.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { CheckCircleIcon, MoneyIcon, QrIcon, StockIcon, WarningIcon } from '#kit/icons.ts'
import { LoadView, MoreButton } from '#kit/layout/LoadView.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { signedRupees } from './auditLooks.ts'
import styles from './audits.module.css'
import type { StepProps } from './CashAuditScreen.tsx'
import { afterStep, SHOWN_MS } from './startAudit.ts'
import { auditTexts } from './texts/index.ts'
import { useNewBooks } from './useNewBooks.ts'

/**
 * How long typing must pause, in milliseconds, before the search text is applied and the list is
 * asked for again.
 */
const TYPING_MS = 250

/**
 * The stock step of an audit. It needs a session that counts stock, and otherwise explains how to
 * start one.
 */
export const InventoryAuditScreen = observer(function InventoryAuditScreen({ top, onDone }: StepProps) {
  const t = useTexts(auditTexts)
  const audit = useApp().get(ActiveAudit)
  if (!audit.session || !audit.countsStock) {
    return (
      <Page top={top}>
        <StateView
          icon={<StockIcon width={48} color="var(--blue-live)" />}
          title={t.noInventoryAudit}
          text={t.startInventoryAudit}
          testId="audit-no-stock"
        />
      </Page>
    )
  }
  // The products are those of the shop in the session, not of the shop selected at the moment,
  // because the counts belong to the audit that was begun there.
  return (
    <Page work={keptAnyway} top={top} bottom={<Submit onDone={onDone} />} testId="audit-stock">
      <StockSummary />
      <Products shopId={audit.session.shopId} />
    </Page>
  )
})

/**
 * The foot with the number of counted products and the submit button. It is its own observer, so a
 * new count updates it without drawing the product list again.
 */
const Submit = observer(function Submit({ onDone }: Pick<StepProps, 'onDone'>) {
  const t = useTexts(auditTexts)
  const older = useTexts(olderTexts)
  const app = useApp()
  const audit = app.get(ActiveAudit)
  const { stockStep, counted } = audit
  const submit = async () => {
    // onDone runs after both have succeeded: the save must report "saved", and afterStep must
    // answer truthy. Otherwise the user stays on this step.
    if ((await audit.submitInventoryAudit()) === 'saved' && (await afterStep(app, audit, 'inventory'))) onDone()
  }
  // No step means no saving state to give to the button, so nothing is drawn. The check stands
  // after the hooks, which must run in each render.
  if (!stockStep) return null
  return (
    <PageFoot>
      <div className={styles.submit}>
        <p>
          <b data-testid="audit-verified">{t.itemsVerified(counted.size)}</b>
          <br />
          {t.continueOrSubmit}
        </p>
        <SureButton
          of={stockStep.saving}
          accent="var(--indigo)"
          label={older.submit}
          testId="audit-stock-submit"
          errorTestId="audit-stock-error"
          onSave={counted.size > 0 || audit.session?.inventoryAudit ? submit : undefined}
        />
      </div>
    </PageFoot>
  )
})

/**
 * Sums up the stock count from figures that ActiveAudit already holds. With bottles worth 10000
 * expected and 9400 found, the value reads "-₹600" in red.
 */
const StockSummary = observer(function StockSummary() {
  const t = useTexts(auditTexts)
  const { itemsChecked, itemsWithVariance, totalActualValue, totalExpectedValue } = useApp().get(ActiveAudit).stock
  // Rounded once, before the colour and the signs are chosen, so that a difference of less than a
  // rupee counts as 0 everywhere. In the band below, data-sign is 1 for a shortage as well as a
  // surplus: it marks that there is a difference, not its direction.
  const value = wholeRupees(totalActualValue - totalExpectedValue)
  const valueTone = !value ? undefined : value < 0 ? 'var(--red-deep)' : 'var(--green-deep)'
  return (
    <CollapsibleSummary
      id="inventory_audit"
      header={
        <span className={styles.stats}>
          <Stat as="inline" label={t.checked} value={String(itemsChecked)} />
          <Stat
            as="inline"
            label={t.differing}
            value={String(itemsWithVariance)}
            tone={itemsWithVariance > 0 ? 'var(--red-deep)' : undefined}
          />
          <Stat as="inline" label={t.valueDiff} value={signedRupees(value)} tone={valueTone} testId="audit-value" />
        </span>
      }
    >
      <dl className={styles.band} data-kind="stock">
        <div>
          <dt>
            <CheckCircleIcon />
            {t.checked}
          </dt>
          <dd>{itemsChecked}</dd>
        </div>
        <div data-sign={itemsWithVariance > 0 ? 1 : 0}>
          <dt>
            <WarningIcon />
            {t.differing}
          </dt>
          <dd>{itemsWithVariance}</dd>
        </div>
        <div data-sign={value === 0 ? 0 : 1}>
          <dt>
            <MoneyIcon />
            {t.valueDiff}
          </dt>
          <dd>{signedRupees(value)}</dd>
        </div>
      </dl>
    </CollapsibleSummary>
  )
})

/**
 * Searches and pages through the products to count. The search text is local to this component, so
 * it starts empty again when the step is reopened, whereas the counts are kept in ActiveAudit.
 */
const Products = observer(function Products({ shopId }: { shopId: string }) {
  const t = useTexts(auditTexts)
  const older = useTexts(olderTexts)
  const [search, setSearch] = useState('')
  // Memoised so that one debounced function, with its one timer, serves the component for as long
  // as it is mounted. Created anew in each render, a later keystroke could no longer hold back a
  // call that an earlier one had scheduled.
  const ask = useMemo(() => debounce(TYPING_MS, setSearch), [])
  // The search is part of the dependencies, so the list follows the settled text. It arrives
  // trimmed, which means that adding a space at the end leaves the state, and with it the list,
  // unchanged.
  const items = useLoad((app) => itemsToCount(app, shopId, search), [shopId, search])
  useNewBooks(items.load)
  const app = useApp()
  return (
    <div className={styles.form}>
      <div className={styles.search}>
        <V2SearchField hint={t.searchItems} testId="audit-search" onChange={(text) => ask(text.trim())} />
        <IconButton
          label={t.scanBarcode}
          icon={<QrIcon width={24} />}
          testId="audit-barcode"
          onTap={() => SnackbarHelper.showInfo(t.barcodeSoon, SHOWN_MS)}
        />
      </div>
      <LoadView
        of={items}
        failed={items.failure && t.itemsNotLoadedFor(failureText(app.get(Bhasha), items.failure))}
        empty={<StateView icon={<StockIcon width={48} />} text={t.noItemsFound} />}
      >
        {(all) => all.map((one) => <ProductRow key={one.productId} item={one} />)}
      </LoadView>
      <MoreButton of={items} label={older.loadMore} isEager testId="audit-items-more" />
    </div>
  )
})

const ORANGE = 'var(--orange-deep)'

/**
 * One product with its count field. As an observer it looks up its own entry in the counts, and it
 * hands the raw text to countProduct, which leaves the reading of the number to ActiveAudit.
 */
const ProductRow = observer(function ProductRow({ item }: { item: InventoryAuditItem }) {
  const t = useTexts(auditTexts)
  const audit = useApp().get(ActiveAudit)
  const counted = audit.counted.get(item.productId)
  // Once a product is counted, the variance and the expected quantity both come from the recorded
  // count, so the two numbers in the row belong together. Before that the listed item supplies
  // them.
  const { variance, expectedQuantity } = counted?.item ?? item
  // Not counted and counted as 0 are different things: without an entry there is no tone at all.
  // With 24 expected, a count of 24 is green and has no tag, 25 is orange with "+1", and 22 is red
  // with "-2".
  const tone = !counted ? undefined : variance === 0 ? 'var(--green-live)' : variance > 0 ? ORANGE : 'var(--red-deep)'
  return (
    <div
      className={styles.product}
      data-counted={counted && ''}
      style={{ '--tone': tone } as CSSProperties}
      data-testid={`audit-product-${item.productId}`}
    >
      <i className={styles.stripe} />
      <div className={styles.words}>
        <b>{item.productName}</b>
        {item.sku && <small>{item.sku}</small>}
        <Tag label={t.expectedBottles(expectedQuantity)} ink="var(--ink-soft)" fill="var(--container)" />
      </div>
      <CustomTextField
        label={t.countOf(item.productName)}
        isLabelHidden
        hint="0"
        keyboard="numeric"
        filter="whole"
        maxLength={6}
        value={counted?.text ?? ''}
        testId={`audit-count-${item.productId}`}
        onChange={(text) => audit.countProduct(item, text)}
      />
      <span className={styles.variance}>
        {counted && variance !== 0 && tone && (
          <Tag label={variance > 0 ? `+${variance}` : String(variance)} ink={inkOf(tone)} fill={fillOf(tone)} />
        )}
      </span>
    </div>
  )
})
