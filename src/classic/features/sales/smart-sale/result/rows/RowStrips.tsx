import { observer } from 'mobx-react-lite'
import { actionHint } from '#classic/data/sales/smart-sale/actionHint.ts'
import { warningsOf } from '#classic/data/sales/smart-sale/saleChecks.ts'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { tell } from '#classic/kit/stack/tell.tsx'
import { formatWholeRupees } from '#core/money/rupees.ts'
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
import type { RowProps } from './RowNotices.tsx'
import { hasAmountMismatch, hasOpeningMismatch, signed } from './rowFigures.ts'

/** What is doubtful about a row, below its figures. */
export const RowStrips = observer(function RowStrips({ state, at }: RowProps) {
  const row = state.rowOf(at)
  const { suggestedSale, openingStock = 0, receipt, closingStock = 0, errors } = row
  const hint = actionHint(row)
  const isSuggested = suggestedSale > 0 && suggestedSale !== state.edits.quantities.get(at)
  return (
    <>
      {state.doubtsOf(at).map(({ rule, field, humanText }, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: one cell may be in doubt twice, for one reason
        <Strip key={`${place} ${rule}`} tone="warn" icon={<HelpIcon aria-hidden="true" />} testId={`row-${at}-doubt`}>
          {humanText || `Check: ${field}`}
        </Strip>
      ))}
      {isSuggested && (
        <Strip
          tone="good"
          icon={<CalculatorIcon aria-hidden="true" />}
          testId={`row-${at}-suggested`}
          onTap={() => state.edits.setQuantity(at, suggestedSale)}
        >
          Math suggests sale = {suggestedSale} (open {openingStock} + rcpt {receipt} − close {closingStock}) — tap to
          use
        </Strip>
      )}
      {row.source === 'setup_rescue' && <Rescue state={state} at={at} ask="Tap to add" />}
      {hasOpeningMismatch(row) && <OpeningDiffers state={state} at={at} />}
      {hint && (
        <Strip tone="warn" icon={<WarningIcon aria-hidden="true" />}>
          {hint}
        </Strip>
      )}
      {hasAmountMismatch(row) && (
        <Strip tone="warn" icon={<ErrorMarkIcon aria-hidden="true" />}>
          Amount: Image shows {formatWholeRupees(row.amount)}, Expected {formatWholeRupees(row.expectedAmount ?? 0)}
        </Strip>
      )}
      <RowWarnings state={state} rowAt={at} rowId={state.edits.rowIds.get(at) ?? ''} />
      {errors.map((error) => (
        <Strip key={error} tone="bad" icon={<ErrorMarkIcon aria-hidden="true" />}>
          {error}
        </Strip>
      ))}
    </>
  )
})

/** The server has guessed this row: whether it was sold only the salesman knows. */
export const Rescue = observer(function Rescue({ state, at, ask, undo }: RowProps & { ask: string; undo?: string }) {
  const isAdded = state.edits.rescued.has(at)
  return (
    <Strip
      tone={isAdded ? 'good' : 'guess'}
      icon={isAdded ? <CheckedSealIcon aria-hidden="true" /> : <HelpIcon aria-hidden="true" />}
      action={isAdded ? undo : undefined}
      testId={`row-${at}-rescue`}
      onTap={() => state.edits.toggleRescued(at)}
    >
      {isAdded ? (undo ? 'Confirmed' : 'Added to sale — tap to undo') : `AI didn't see this — was it sold? ${ask}`}
    </Strip>
  )
})

interface WarningsProps extends Pick<RowProps, 'state'> {
  /** undefined for a row that the user has added. */
  readonly rowAt: number | undefined
  readonly rowId: string
  /** The last look leaves out what only informs. */
  readonly onlyOpen?: boolean
}

/** Some have to be confirmed before the sale is booked, one by one. */
export const RowWarnings = observer(function RowWarnings({ state, rowAt, rowId, onlyOpen }: WarningsProps) {
  const all = warningsOf(state.reviewed, { at: rowAt, rowId })
  return all
    .filter(({ mustBeConfirmed }) => mustBeConfirmed || !onlyOpen)
    .map(({ text, mustBeConfirmed, isConfirmed }) => (
      <Strip
        key={text}
        tone={isConfirmed ? 'good' : 'warn'}
        icon={isConfirmed ? <CheckCircleIcon aria-hidden="true" /> : <WarningIcon aria-hidden="true" />}
        action={mustBeConfirmed ? (isConfirmed ? 'Confirmed' : 'Tap to confirm') : undefined}
        testId={mustBeConfirmed ? `warning-${rowAt ?? rowId}` : undefined}
        onTap={mustBeConfirmed ? () => state.edits.toggleWarning(rowId, text) : undefined}
      >
        {isConfirmed ? <s>{text}</s> : text}
      </Strip>
    ))
})

function OpeningDiffers({ state, at }: RowProps) {
  const { dbStock = 0, openingStock = 0 } = state.rowOf(at)
  const difference = signed(openingStock - dbStock)
  const explain = () =>
    tell(
      'Opening stock mismatch',
      <>
        <b>{state.labelOf(at)}</b>
        <KeyValue label="In our system" value={`${dbStock} bottles`} />
        <KeyValue label="On the register image" value={`${openingStock} bottles`} />
        <KeyValue label="Difference" value={difference} strong />
        {WHY_IT_DIFFERS}
      </>,
    )
  return (
    <Strip tone="warn" icon={<SwapIcon aria-hidden="true" />} testId={`row-${at}-opening`} onTap={explain}>
      Opening differs — system {dbStock} vs image {openingStock} ({difference}) · tap
    </Strip>
  )
}

const WHY_IT_DIFFERS = `Common reasons:
  • A pending or rejected daily sale changed system stock.
  • A previous Stock Setup overwrote opening to a different count.
  • The image is from a different date than your last setup.

If the image is correct, sale calculations will use the image opening.`
