import type { ReactNode } from 'react'
import { countOf } from '#classic/core/text/countOf.ts'
import type { SaleChecks } from '#classic/data/sales/smart-sale/saleChecks.ts'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { Told, tell } from '#classic/kit/stack/tell.tsx'
import { Button } from '#kit/controls/Button.tsx'
import { CartIcon, CheckedSealIcon, OctagonIcon, WarningIcon } from '#kit/icons.ts'
import { DialogFrame } from '#kit/stack/DialogFrame.tsx'
import { pageStack } from '#kit/stack/PageStack.ts'
import type { SubmitQuestions, WarnedRow } from './ResultState.ts'
import styles from './result.module.css'

const MOST_NAMED = 8

export const submitQuestions: Omit<SubmitQuestions, 'isAnother'> = {
  warn: (rows) =>
    tell(`${countOf(rows.length, 'row')} need confirmation`, <Warned rows={rows} />, {
      icon: <WarningIcon width={22} height={22} aria-hidden="true" />,
      button: 'Go back to review',
      mustBeRead: true,
      testId: 'sale-warned',
    }),
  confirm: (checks, rows) =>
    pageStack.push<boolean>({
      as: 'dialog',
      shape: { label: titleOf(checks), dismissable: 'back' },
      content: (close) => <ConfirmSubmit checks={checks} rows={rows} onAnswer={close} />,
    }),
}

const Warned = ({ rows }: { rows: readonly WarnedRow[] }) => (
  <>
    <p>
      These rows have warnings that must be acknowledged before submitting. Tap each orange warning chip on the row to
      confirm you have reviewed it, or edit the row to clear the issue.
    </p>
    {rows.map(({ name, warnings }, at) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: two rows may have one name
      <Strip key={at} tone="warn">
        <b>{name}</b>
        {warnings.map((text) => (
          <small key={text}>{text}</small>
        ))}
      </Strip>
    ))}
  </>
)

const titleOf = ({ exceeding, mismatched, negative }: SaleChecks): string => {
  if (exceeding.length) return 'Sale exceeds system stock'
  if (mismatched.length) return 'Verify quantities first'
  return negative.length ? 'Stock will go negative' : 'Confirm submit'
}

interface ConfirmProps {
  checks: SaleChecks
  rows: number
  onAnswer: (goOn: boolean) => void
}

function ConfirmSubmit({ checks, rows, onAnswer }: ConfirmProps) {
  const { exceeding, mismatched, negative, duplicates, unsold, unconfirmed } = checks
  const mustFix = exceeding.length + mismatched.length > 0
  const isBad = mustFix || negative.length > 0
  const Icon = isBad ? OctagonIcon : CheckedSealIcon
  return (
    <DialogFrame
      look="older"
      title={
        <>
          <Icon width={24} height={24} aria-hidden="true" />
          {titleOf(checks)}
        </>
      }
    >
      <Told testId="sale-checks">
        <p className={styles.count}>
          <CartIcon width={18} height={18} aria-hidden="true" /> Submitting {rows} item{rows !== 1 && 's'}
        </p>
        <Finding
          title={`${countOf(exceeding.length, 'row')} exceed system stock — cannot submit`}
          text="Sale quantity must be ≤ system stock + receipt. Either reduce the qty or add a Purchase Entry to bring stock in first."
          lines={exceeding.map(({ row, cap = 0, systemStock }) => [
            row.brandName,
            `system stock ${systemStock}${row.receipt >= 1 ? ` + recv ${row.receipt}` : ''} = cap ${cap}, qty ${row.quantity}`,
          ])}
        />
        <Finding
          title={`${countOf(mismatched.length, 'row')} need${mismatched.length === 1 ? 's' : ''} quantity verification`}
          text="(open + receipt) − qty must equal close (±2). At least one of those AI cell reads is wrong. Tap Confirm on each row, or edit the qty."
          lines={mismatched.map(({ row, open, close }) => [
            row.brandName,
            `open ${open} ${row.receipt >= 1 ? `+recv ${row.receipt} ` : ''}− close ${close} ≠ qty ${row.quantity}`,
          ])}
        />
        <Finding
          title={`${countOf(negative.length, 'row')} would create negative stock`}
          text="Sale qty exceeds available stock. Either the qty is wrong or the opening stock needs fixing first."
          lines={negative.map(({ brandName, opening, receipt, quantity, closing }) => [
            brandName || '(unnamed)',
            `open ${opening} ${receipt >= 1 ? `+${receipt} recv ` : ''}− qty ${quantity} = ${closing}`,
          ])}
        />
        {unsold > 0 && <p>{countOf(unsold, 'row')} with qty=0 will not be saved</p>}
        {unconfirmed > 0 && (
          <p>
            {unconfirmed} AI-suggested row{unconfirmed === 1 ? ' was' : 's were'} not confirmed — will be skipped
          </p>
        )}
        {duplicates > 0 && (
          <p>
            {duplicates} product{duplicates !== 1 && 's'} listed twice — quantities will be merged
          </p>
        )}
        <b data-bad={isBad || undefined}>{lastWord(checks)}</b>
      </Told>
      <Button
        look="older"
        kind={mustFix ? 'filled' : 'outlined'}
        label={isBad ? 'Go back & fix' : 'Go back'}
        testId="sale-fix"
        onTap={() => onAnswer(false)}
      />
      {!mustFix && (
        <Button
          look="older"
          danger={isBad}
          label={isBad ? 'Submit anyway' : 'Continue'}
          testId="sale-go-on"
          onTap={() => onAnswer(true)}
        />
      )}
    </DialogFrame>
  )
}

function lastWord({ exceeding, mismatched, negative }: SaleChecks): ReactNode {
  if (exceeding.length) return 'You must fix the over-sell rows before submitting.'
  if (mismatched.length)
    return 'You must verify each math-fail row before submitting (tap Confirm on each, or edit qty).'
  return negative.length ? 'Submit anyway? (recommended: Go back and fix the rows above)' : 'Continue submitting?'
}

interface FindingProps {
  title: string
  text: string
  lines: readonly (readonly [name: string, figures: string])[]
}

const Finding = ({ title, text, lines }: FindingProps) =>
  lines.length > 0 && (
    <Strip tone="bad">
      <b>{title}</b>
      <small>{text}</small>
      {lines.slice(0, MOST_NAMED).map(([name, figures], at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two rows may have one name
        <small key={at}>
          <b>{name}</b> {figures}
        </small>
      ))}
      {lines.length > MOST_NAMED && <small>+{lines.length - MOST_NAMED} more — please review the list</small>}
    </Strip>
  )
