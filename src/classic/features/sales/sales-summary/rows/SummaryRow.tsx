/*
 * Draws one product of the sale as a card and gathers the ways to correct it: picking a brand,
 * taking an alternative, checking a figure, editing, lowering the sold number, removing. The card
 * doesn't change the row itself. Each action goes to the shared state or to a sheet that is given
 * the state, and the observer draws the card again from what the state then holds. Position serves
 * for numbering and test ids, while the row's key tells the state which row is meant.
 */
import { observer } from 'mobx-react-lite'
import { AlternativeCandidatesPicker } from '#classic/features/sales/sale-review/screens.ts'
import { SortHandle } from '#classic/kit/layout/SortableList.tsx'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { DisplayNameText } from '#classic/kit/names/DisplayNameText.tsx'
import { showProductPickerSheet } from '#classic/kit/pick/ProductPickerSheet.tsx'
import { formatRupees } from '#core/money/rupees.ts'
import {
  amountOf,
  bottlesThere,
  isOversold,
  type SalesSummaryItem,
  wholeBottles,
} from '#data/sales/sale-entry/SalesSummaryItem.ts'
import { candidateRow } from '#data/sales/sale-entry/summaryRows.ts'
import { actionHint } from '#data/sales/smart-sale/actionHint.ts'
import { shownName } from '#data/sales/smart-sale/shownName.ts'
import { readSaleTexts } from '#data/sales/smart-sale/texts/index.ts'
import { priceOf } from '#data/stock/products/prices.ts'
import { sizeInName, sizeLabel, withoutSize } from '#data/stock/stock/bottleSize.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { DeleteIcon, EditIcon, ErrorMarkIcon, InfoIcon, TouchIcon } from '#kit/icons.ts'
import { useIsStill } from '#kit/touch/StillRows.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { SalesSummaryState } from '../SalesSummaryState.ts'
import { checkCell } from '../sheets/checkCell.tsx'
import { editRow } from '../sheets/editRow.tsx'
import { salesSummaryTexts } from '../texts/index.ts'
import { ReadFigures } from './ReadFigures.tsx'
import { RowStats } from './RowStats.tsx'
import styles from './row.module.css'

/**
 * Shared by the parts of the card. The row is there to be read; changes go through the state under
 * `row.key`.
 */
export interface RowProps {
  state: SalesSummaryState
  row: SalesSummaryItem
}

/** The first of them: whoever has tapped "Submit" may be a hundred rows below. */
const bringIntoView = (mark: HTMLElement | null) => mark?.scrollIntoView({ block: 'center' })

/** One product of the sale, with what is to be said and done about it. */
export const SummaryRow = observer(function SummaryRow({ state, row, at }: RowProps & { at: number }) {
  const app = useApp()
  // Decides only about removing: unless it is true, that button has no handler, while the other
  // actions stay tappable.
  const isStill = useIsStill()
  const t = useTexts(salesSummaryTexts)
  const { edit, remove } = useTexts(commonTexts)
  const hints = useTexts(readSaleTexts)
  const { key, brandName, isAdded, needsReview, reviewReason, ocrText } = row
  // A row added by hand isn't put up for review even if it carries the flag. The tag, the reason
  // and the alternatives all hang on this one value.
  const isDoubtful = needsReview && !isAdded
  // An empty display name falls back to the brand name too. Its size is cut off there, as the size
  // has a tag of its own in the footer.
  const name = row.displayName || withoutSize(shownName(hints, brandName), row.size)
  // If the row has no size, it is looked for in the brand name. Without any result the tag is left
  // out.
  const size = sizeLabel(sizeInName(row.size || brandName))
  // Used for the overselling notice only; the card's other figures come from `row`.
  const shelf = state.onItsShelf(row)
  // Without a product, choosing the brand comes before any other hint. A stored sale is the
  // exception and goes to actionHint even then. The hint also settles what a tap does: 'pickBrand'
  // opens the product picker, any other one checks the sold figure.
  const hint = row.productId || state.isStored ? actionHint(row) : 'pickBrand'
  // A Map keeps the order of insertion, so only the row under its first key scrolls into view.
  // bringIntoView is one fixed function outside the component: React calls it when the strip
  // appears or becomes the first, whereas a function made anew at each drawing would make the page
  // jump every time.
  const refused = state.refused.get(key)
  return (
    <article
      className={styles.card}
      data-state={isAdded ? 'added' : isDoubtful ? 'review' : undefined}
      data-testid={`summary-row-${at}`}
    >
      <header className={styles.head}>
        <span className={styles.serial}>{at + 1}</span>
        <span className={styles.name}>
          <DisplayNameText
            text={name}
            boldStart={row.displayEmphasisStart}
            boldLength={row.displayEmphasisLength}
            maxLines={2}
          />
          {isAdded && <Tag tone="good" label={t.isAdded} />}
          {isDoubtful && <Tag tone="warn" ink="var(--bv-warn-ink)" label={t.toReview} />}
          {ocrText && (
            <small className={styles.ocr} data-lines="1">
              {t.onPage(ocrText)}
            </small>
          )}
        </span>
        <b className={styles.amount}>{formatRupees(amountOf(row), { paise: 'whenNeeded', sign: '₹ ' })}</b>
        <SortHandle label={t.moveRow(name)} testId={`summary-move-${at}`} />
      </header>
      {refused && (
        <div ref={state.refused.keys().next().value === key ? bringIntoView : undefined}>
          <Strip tone="bad" icon={<ErrorMarkIcon />} testId={`summary-refused-${at}`}>
            {refused}
          </Strip>
        </div>
      )}
      {isDoubtful && reviewReason && (
        <Strip tone="warn" icon={<InfoIcon />}>
          {reviewReason}
        </Strip>
      )}
      {hint && (
        <Strip
          tone="warn"
          icon={<TouchIcon />}
          action="›"
          testId={`summary-hint-${at}`}
          onTap={() => (hint === 'pickBrand' ? pickBrand(state, row) : checkCell(app, state, row, 'sold'))}
        >
          {hints[hint]}
        </Strip>
      )}
      {isDoubtful && row.alternativeMatches.length > 0 && <Alternatives state={state} row={row} />}
      <RowStats state={state} row={row} />
      {isOversold(shelf) && <Oversold state={state} row={shelf} />}
      {row.votingDisagreement && <Strip tone="guess">{t.uncertain}</Strip>}
      <footer className={styles.foot}>
        <Action icon={<EditIcon />} label={edit} testId={`summary-edit-${at}`} onTap={() => editRow(state, row)} />
        {isAdded && (
          <Action
            icon={<DeleteIcon />}
            label={remove}
            testId={`summary-remove-${at}`}
            onTap={isStill ? () => state.remove(key) : undefined}
          />
        )}
        <ReadFigures state={state} row={row} at={at} />
        {size && <Tag label={size} ink="var(--indigo)" />}
      </footer>
    </article>
  )
})

/**
 * Lets any product from the shop's picker take the row's place, not just the alternatives of the
 * reading. Closing the picker without a choice leaves the row alone.
 */
async function pickBrand(state: SalesSummaryState, row: SalesSummaryItem): Promise<void> {
  const product = await showProductPickerSheet({ shopId: state.summary.shopId })
  if (!product) return
  // The match names the product and its price. The state also gets a complete row made from the
  // product, with 0 bottles if its stock isn't known; a pick among the alternatives passes the
  // match alone.
  const match = { productId: product.id, brandName: product.name, price: priceOf(product) }
  state.pick(row.key, match, candidateRow(product, product.currentStock ?? 0))
}

/** Another pick is as good as the first one, so the choice stays. */
function Alternatives({ state, row }: RowProps) {
  const { items, read, shopId = '' } = state.summary
  // The summary's items are the rows as they were at the start, while `row` may already carry an
  // earlier pick. If a row was read as A and B was then picked, the picker is still told that A
  // was the original.
  const first = items.find(({ key }) => key === row.key)
  const { ocrText, alternativeMatches } = row
  // The alternatives are copied into a new array, so that sorting or cutting the list in the
  // picker can't reach the row's own.
  const asRead = {
    ...row,
    ocrText,
    alternativeMatches: [...alternativeMatches],
    originalAiBrand: first?.brandName,
    originalProductId: first?.productId,
  }
  // Keyed by product: once a pick changes it, React builds a new picker, and nothing the old one
  // held carries over to the new product.
  return (
    <AlternativeCandidatesPicker
      key={row.productId}
      row={asRead}
      shopId={shopId}
      shopName={read?.shopName ?? ''}
      onPicked={(match) => state.pick(row.key, match)}
    />
  )
}

/**
 * Gets the row as it stands on its shelf, the same one isOversold was asked about, so the numbers
 * in the text fit the reason it is shown. It offers two ways out: editing the row by hand, or
 * setting the sold number in one tap.
 */
function Oversold({ state, row }: RowProps) {
  const t = useTexts(salesSummaryTexts)
  const { quantity, leakage } = row
  // The text tells what bottlesThere finds, while the button's label takes its number from
  // wholeBottles. That number is only shown: sellAll is given nothing but the key and has to find
  // the quantity itself.
  const there = bottlesThere(row)
  // Broken bottles are mentioned only if there are some, as they take from the same stock as the
  // sold ones.
  return (
    <div className={styles.oversold}>
      <Strip tone="bad" icon={<ErrorMarkIcon />}>
        {leakage > 0 ? t.soldAndBroken(quantity, leakage, there) : t.soldOverStock(quantity, there)}
      </Strip>
      <CustomButton
        accent="var(--red-deep)"
        minHeight={44}
        fontSize={14}
        label={t.fixSold}
        onTap={() => editRow(state, row)}
      />
      <CustomButton
        kind="outlined"
        accent="var(--red-deep)"
        minHeight={44}
        fontSize={14}
        label={t.setSold(wholeBottles(row))}
        testId="summary-set-sold"
        onTap={() => state.sellAll(row.key)}
      />
    </div>
  )
}

/**
 * `onTap` has to be given but may be undefined, so a button can keep its place in the footer while
 * it does nothing.
 */
interface ActionProps {
  icon: React.ReactNode
  label: string
  testId: string
  onTap: (() => unknown) | undefined
}

/**
 * Declared below the component that uses it, which works because SummaryRow looks it up only when
 * it draws, after the whole module has run.
 */
const Action = ({ icon, label, testId, onTap }: ActionProps) => (
  <Tap className={styles.action} testId={testId} onTap={onTap}>
    {icon}
    {label}
  </Tap>
)
