/*
 * Puts together the card of one row: a head with number, name and match chip, then the figures,
 * and below them the notices and strips that apply. It works out the overall colour of the card
 * itself and leaves the details to RowCells, RowNotices and RowStrips, which get the same state
 * and index and look the row up again. Taps change the shared state through changeBrand,
 * renameLabel or pickAlternative, and the observer then draws the card anew.
 */
import { observer } from 'mobx-react-lite'
import { AlternativeCandidatesPicker } from '#classic/features/sales/sale-review/screens.ts'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { PurchaseMissingNotice } from '#classic/kit/sales/SaleRowMarks.tsx'
import { type MatchConfidenceTier, matchTier } from '#data/sales/smart-sale/rowRules.ts'
import { Tag, type Tone } from '#kit/controls/Tag.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { CheckedSealIcon, CheckIcon, EditIcon, HelpIcon, LabelIcon, WarningIcon } from '#kit/icons.ts'
import { useLongPress } from '#kit/touch/useLongPress.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { changeBrand } from '../sheets/changeBrand.tsx'
import { saleResultTexts } from '../texts/index.ts'
import { RowCells } from './RowCells.tsx'
import { RowNotices, type RowProps } from './RowNotices.tsx'
import { RowStrips } from './RowStrips.tsx'
import { renameLabel, showSource } from './rowActions.ts'
import {
  baseOpening,
  hasAmountMismatch,
  hasOpeningMismatch,
  hasRateMismatch,
  sameLabelHint,
  sizePriceText,
} from './rowFigures.ts'
import styles from './rows.module.css'

/**
 * The look of each match tier. The label is a key into the texts, not a text, and the Record type
 * demands an entry for every tier, so a new one fails to compile until it is added here.
 */
const TIERS: Readonly<
  Record<MatchConfidenceTier, { label: 'pickProduct' | 'verify' | 'autoMatched'; tone: Tone; icon: typeof HelpIcon }>
> = {
  red: { label: 'pickProduct', tone: 'bad', icon: HelpIcon },
  amber: { label: 'verify', tone: 'warn', icon: WarningIcon },
  green: { label: 'autoMatched', tone: 'good', icon: CheckedSealIcon },
}

/** One row of the register: what it says, what the shop knows, and what is to be done about it. */
export const RowCard = observer(function RowCard({ state, at }: RowProps) {
  const app = useApp()
  const t = useTexts(saleResultTexts)
  const row = state.rowOf(at)
  const { edits } = state
  // A product chosen by hand replaces the match chip and hides the alternatives, whatever the tier
  // says.
  const picked = edits.products.get(at)
  const tier = matchTier(row)
  // A long press does what is likely to help: a sure match can be renamed at once, while for a red
  // or amber one the photo is opened to check the row.
  const hold = useLongPress(() => (tier === 'green' ? renameLabel(state, at) : showSource(app, state, at)))
  // The same sum as the closing cell in RowCells: 10 in stock plus 5 received less 18 sold gives
  // -3, which turns the card red. A row without a count is reckoned as 0 sold.
  const closing = baseOpening(row) + row.receipt - (edits.quantities.get(at) ?? 0)
  const isRed = !row.isValid || row.errors.length > 0 || closing < 0
  // Both flags may be true together; red wins for the card's state, and the small warning icon
  // beside the number is left out then.
  const isAmber = hasOpeningMismatch(row) || hasRateMismatch(row) || hasAmountMismatch(row) || row.warnings.length > 0
  // Undefined unless another product carries the same name, so the strip below shows just for real
  // clashes.
  const twin = sameLabelHint(t, row, state.conflicting)
  return (
    <article
      {...hold}
      className={styles.card}
      data-state={isRed ? 'wrong' : isAmber ? 'odd' : undefined}
      data-testid={`row-${at}`}
    >
      <header className={styles.head}>
        <span className={styles.number}>
          {at + 1}
          {isAmber && !isRed && <WarningIcon width={14} />}
        </span>
        <Tap className={styles.name} haptic="selection" testId={`row-${at}-name`} onTap={() => changeBrand(state, at)}>
          <b>
            {state.labelOf(at)}
            {state.labels.has(row.productId ?? '') && <LabelIcon width={14} aria-label={t.ownLabel} />}
          </b>
          <span className={styles.chips}>
            {picked ? (
              <Tag label={t.pickedByHand} tone="good" icon={<CheckIcon />} />
            ) : (
              <MatchChip state={state} at={at} />
            )}
            {sizePriceText(row) && <Tag label={sizePriceText(row)} />}
          </span>
        </Tap>
        {state.productIdOf(at) && (
          <Tap
            className={styles.rename}
            aria-label={t.renameLabel}
            testId={`row-${at}-rename`}
            onTap={() => renameLabel(state, at)}
          >
            <EditIcon width={18} />
          </Tap>
        )}
      </header>
      <RowCells state={state} at={at} />
      {twin && <Strip tone="warn">{t.sameLabel(twin)}</Strip>}
      <RowNotices state={state} at={at} />
      {row.purchaseMissing && <PurchaseMissingNotice receipt={row.receipt} />}
      {tier === 'amber' && row.alternativeMatches.length > 0 && !picked && (
        <AlternativeCandidatesPicker
          row={row}
          shopId={state.shop.id}
          shopName={state.shop.name}
          onPicked={(match) => state.pickAlternative(at, match)}
        />
      )}
      {state.aliasNotes.has(at) && <Strip tone="good">{state.aliasNotes.get(at)}</Strip>}
      <RowStrips state={state} at={at} />
    </article>
  )
})

/** How far the product may be trusted that the server has found. */
function MatchChip({ state, at }: RowProps) {
  const t = useTexts(saleResultTexts)
  // Takes the row from the result itself and not through state.rowOf; the index must therefore be
  // one of extractedItems.
  const row = state.result.extractedItems[at]!
  const tier = matchTier(row)
  const { label, tone, icon: Icon } = TIERS[tier]
  // A percentage goes with a green match of known confidence alone: 0.876 becomes " 88%", with the
  // leading space that parts it from the label. Zero confidence adds nothing.
  const percent = tier === 'green' && row.matchConfidence > 0 ? ` ${Math.round(row.matchConfidence * 100)}%` : ''
  return <Tag label={t[label] + percent} tone={tone} icon={<Icon />} />
}
