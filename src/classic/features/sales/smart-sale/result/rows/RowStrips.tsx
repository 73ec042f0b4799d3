/*
 * Lists the doubts about a row as strips, from cells that need a look to errors of the server.
 * Some strips merely inform, while others act at a tap: they take over the suggested count, add or
 * remove a guessed row, confirm a warning or explain a difference in stock. The choices are kept
 * in state.edits or made through state.count, not in the components. Rescue and RowWarnings are
 * exported and take flags that alter them for the last look before booking.
 */
import { observer } from 'mobx-react-lite'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { tell } from '#classic/kit/stack/tell.tsx'
import { formatExactRupees } from '#core/money/rupees.ts'
import { actionHint } from '#data/sales/smart-sale/actionHint.ts'
import { isGuessed } from '#data/sales/smart-sale/rowRules.ts'
import { warningsOf } from '#data/sales/smart-sale/saleChecks.ts'
import { readSaleTexts } from '#data/sales/smart-sale/texts/index.ts'
import {
  CalculatorIcon,
  CheckCircleIcon,
  CheckedSealIcon,
  ErrorMarkIcon,
  HelpIcon,
  SwapIcon,
  WarningIcon,
} from '#kit/icons.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { saleResultTexts } from '../texts/index.ts'
import type { RowProps } from './RowNotices.tsx'
import { fieldName, hasAmountMismatch, hasOpeningMismatch, signed } from './rowFigures.ts'

/** What is doubtful about a row, below its figures. */
export const RowStrips = observer(function RowStrips({ state, at }: RowProps) {
  const t = useTexts(saleResultTexts)
  const older = useTexts(olderTexts)
  const hints = useTexts(readSaleTexts)
  const row = state.rowOf(at)
  const { suggestedSale, openingStock = 0, receipt, closingStock = 0, errors } = row
  // A key into the hint texts, or nothing; the wording is looked up where the strip is drawn.
  const hint = actionHint(row)
  // Offered while the suggestion is above 0 and differs from the count. A row without any count
  // qualifies too, as undefined equals no number. Once the suggested count is the current one, the
  // strip disappears.
  const isSuggested = suggestedSale > 0 && suggestedSale !== state.edits.quantities.get(at)
  return (
    <>
      {state.doubtsOf(at).map(({ rule, field, humanText }, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: one cell may be in doubt twice, for one reason
        <Strip key={`${place} ${rule}`} tone="warn" icon={<HelpIcon />} testId={`row-${at}-doubt`}>
          {humanText || t.checkField(fieldName(t, older, field))}
        </Strip>
      ))}
      {isSuggested && (
        <Strip
          tone="good"
          icon={<CalculatorIcon />}
          testId={`row-${at}-suggested`}
          onTap={() => state.count(at, suggestedSale)}
        >
          {t.mathSuggests(suggestedSale, openingStock, receipt, closingStock)}
        </Strip>
      )}
      {isGuessed(row) && <Rescue state={state} at={at} />}
      {hasOpeningMismatch(row) && <OpeningDiffers state={state} at={at} />}
      {hint && (
        <Strip tone="warn" icon={<WarningIcon />}>
          {hints[hint]}
        </Strip>
      )}
      {hasAmountMismatch(row) && (
        <Strip tone="warn" icon={<ErrorMarkIcon />}>
          {t.amountOnImage(formatExactRupees(row.amount), formatExactRupees(row.expectedAmount ?? 0))}
        </Strip>
      )}
      <RowWarnings state={state} rowAt={at} rowId={state.edits.rowIds.get(at) ?? ''} />
      {errors.map((error, nth) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the server may say a thing twice
        <Strip key={nth} tone="bad" icon={<ErrorMarkIcon />}>
          {error}
        </Strip>
      ))}
    </>
  )
})

/** The server has guessed this row: whether it was sold only the salesman knows. */
export const Rescue = observer(function Rescue({ state, at, isLast }: RowProps & { isLast?: boolean }) {
  const t = useTexts(saleResultTexts)
  // One set decides everything here, and the same tap adds the row and takes it out again. With
  // isLast the wording asks for confirmation and an added row gets an undo action; without it the
  // text itself says that a tap undoes.
  const isAdded = state.edits.rescued.has(at)
  return (
    <Strip
      tone={isAdded ? 'good' : 'guess'}
      icon={isAdded ? <CheckedSealIcon /> : <HelpIcon />}
      action={isAdded && isLast ? t.undo : undefined}
      testId={`row-${at}-rescue`}
      onTap={() => state.edits.toggleRescued(at)}
    >
      {isAdded ? (isLast ? t.confirmed : t.addedTapToUndo) : isLast ? t.wasItSoldConfirm : t.wasItSoldAdd}
    </Strip>
  )
})

/**
 * Takes the place and the id separately, because a row added by the user has no place in the
 * result but still has warnings to look up.
 */
interface WarningsProps extends Pick<RowProps, 'state'> {
  /** undefined for a row that the user has added. */
  readonly rowAt: number | undefined
  /**
   * Identifies the row when a warning is confirmed, together with the warning's text.
   */
  readonly rowId: string
  /** The last look leaves out what only informs. */
  readonly onlyOpen?: boolean
}

/** Some have to be confirmed before the sale is booked, one by one. */
export const RowWarnings = observer(function RowWarnings({ state, rowAt, rowId, onlyOpen }: WarningsProps) {
  const t = useTexts(saleResultTexts)
  // Looks at the reviewed sale rather than the row, so confirmations are already included. The
  // test id uses ?? and not ||, so the row at place 0 keeps its number and doesn't fall back to
  // the id.
  const all = warningsOf(state.reviewed, { at: rowAt, rowId })
  // With onlyOpen set, warnings that need confirming remain even after they are confirmed, struck
  // through, so that a tap can still take the confirmation back. The index in the map counts the
  // filtered list, not the rows.
  return all
    .filter(({ mustBeConfirmed }) => mustBeConfirmed || !onlyOpen)
    .map(({ text, mustBeConfirmed, isConfirmed }, at) => (
      <Strip
        // biome-ignore lint/suspicious/noArrayIndexKey: the server may say a thing twice
        key={at}
        tone={isConfirmed ? 'good' : 'warn'}
        icon={isConfirmed ? <CheckCircleIcon /> : <WarningIcon />}
        action={mustBeConfirmed ? (isConfirmed ? t.confirmed : t.tapToConfirm) : undefined}
        testId={mustBeConfirmed ? `warning-${rowAt ?? rowId}` : undefined}
        onTap={mustBeConfirmed ? () => state.edits.toggleWarning(rowId, text) : undefined}
      >
        {isConfirmed ? <s>{text}</s> : text}
      </Strip>
    ))
})

/**
 * Drawn when hasOpeningMismatch holds, so both stocks are known by then and the zeros merely
 * satisfy the types.
 */
function OpeningDiffers({ state, at }: RowProps) {
  const t = useTexts(saleResultTexts)
  const { bottles } = useTexts(olderTexts)
  const { dbStock = 0, openingStock = 0 } = state.rowOf(at)
  // Page less books: 10 on the register against 12 in the system gives "-2", and 12 against 10
  // gives "+2".
  const difference = signed(openingStock - dbStock)
  // Opens the longer explanation; the strip itself has room for the three figures alone.
  const explain = () =>
    tell(
      t.openingMismatch,
      <>
        <b>{state.labelOf(at)}</b>
        <KeyValue label={t.inOurSystem} value={bottles(dbStock)} />
        <KeyValue label={t.onRegister} value={bottles(openingStock)} />
        <KeyValue label={t.theDifference} value={difference} strong />
        {t.whyOpeningDiffers}
      </>,
    )
  return (
    <Strip tone="warn" icon={<SwapIcon />} testId={`row-${at}-opening`} onTap={explain}>
      {t.openingDiffers(dbStock, openingStock, difference)}
    </Strip>
  )
}
