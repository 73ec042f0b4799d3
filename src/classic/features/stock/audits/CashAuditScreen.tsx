import { observer } from 'mobx-react-lite'
import { type ReactNode, useEffect } from 'react'
import { ActiveAudit } from '#classic/data/stock/audits/ActiveAudit.ts'
import {
  AUDIT_COINS,
  AUDIT_NOTES,
  type CashField,
  type Face,
  readCount,
  wholeRupees,
} from '#classic/data/stock/audits/auditFigures.ts'
import { CollapsibleSummary } from '#classic/kit/layout/CollapsibleSummary.tsx'
import { Stat } from '#classic/kit/layout/Stat.tsx'
import { inkOf } from '#classic/kit/theme/tones.ts'
import { Button } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { SureButton, SureRow } from '#kit/forms/SureForm.tsx'
import { MoneyIcon } from '#kit/icons.ts'
import { Page } from '#kit/layout/Page.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import { confirm } from '#kit/stack/confirm.tsx'
import { useApp } from '#l10n/useApp.ts'
import { rupeesOf, signedRupees } from './auditLooks.ts'
import styles from './audits.module.css'
import { afterStep } from './startAudit.ts'

const GREEN = '#10b981'

export interface StepProps {
  top: ReactNode
  /** The audit is completed. */
  onDone: () => void
}

export const CashAuditScreen = observer(function CashAuditScreen({ top, onDone }: StepProps) {
  const app = useApp()
  const audit = app.get(ActiveAudit)
  const { cashStep, notes, renewExpectedCash } = audit
  useEffect(() => {
    renewExpectedCash()
    return app.platform.lifecycle.onChange((state) => void (state === 'front' && renewExpectedCash()))
  }, [app, renewExpectedCash])
  if (!audit.countsCash || !cashStep) {
    return (
      <Page look="older" top={top}>
        <StateView
          look="older"
          icon={<MoneyIcon width={48} height={48} color={GREEN} />}
          title="No Cash Audit Active"
          text="Start a cash audit from the Overview tab to begin counting"
          testId="audit-no-cash"
        />
      </Page>
    )
  }
  const reset = async () => {
    const isSure = await confirm({
      title: 'Reset Count?',
      text: 'This will clear all denomination entries.',
      yes: 'Reset',
      no: 'Cancel',
      danger: true,
      yesTestId: 'audit-reset-yes',
    })
    if (isSure) audit.clearCash()
  }
  const submit = async () => {
    if (!(await audit.knowExpectedCash())) return
    const isNothing = audit.countedCash === 0 && audit.expectedCash?.value !== 0
    if (isNothing && !(await askAboutNothing())) return
    if ((await audit.submitCashAudit()) === 'saved' && (await afterStep(audit, 'cash'))) onDone()
  }
  return (
    <Page look="older" top={top} testId="audit-cash">
      <CashSummary />
      <div className={styles.form}>
        <Counts title="Notes (Denominations)" kind="note" faces={AUDIT_NOTES} />
        <Counts title="Coins" kind="coin" faces={AUDIT_COINS} />
        <CustomTextField
          label="Additional Notes"
          hint="Any discrepancies or notes..."
          lines={6}
          value={notes}
          testId="audit-notes"
          onChange={audit.typeNotes}
        />
        <SureRow>
          <Button
            look="older"
            kind="outlined"
            label="Reset"
            minHeight={54}
            testId="audit-reset"
            onTap={audit.isSubmitting ? undefined : reset}
          />
          <SureButton
            look="older"
            of={cashStep.saving}
            accent="var(--green-deep)"
            label="Submit Cash Count"
            wrong={audit.error}
            testId="audit-cash-submit"
            errorTestId="audit-cash-error"
            onSave={submit}
          />
        </SureRow>
      </div>
    </Page>
  )
})

const askAboutNothing = () =>
  confirm({
    title: 'No Cash Counted',
    text: "You haven't entered any denomination counts. Are you sure you want to submit with ₹0?",
    yes: 'Submit Anyway',
    no: 'Go Back',
    danger: true,
    yesTestId: 'audit-nothing-yes',
  })

const CashSummary = observer(function CashSummary() {
  const { expectedCash, countedCash, cashVariance: variance } = useApp().get(ActiveAudit)
  const known = expectedCash?.value
  const expected = known === undefined ? (expectedCash?.hasFailed ? '—' : '...') : rupeesOf(known)
  const counted = rupeesOf(countedCash)
  const difference = variance === undefined ? '—' : signedRupees(variance)
  const sign = Math.sign(wholeRupees(variance ?? 0))
  const tone = sign === 0 ? undefined : sign < 0 ? 'var(--red-deep)' : 'var(--green-deep)'
  return (
    <CollapsibleSummary
      id="cash_audit"
      header={
        <span className={styles.stats}>
          <Stat as="inline" label="Expected" value={expected} testId="audit-expected" />
          <Stat as="inline" label="Counted" value={counted} testId="audit-counted" />
          <Stat as="inline" label="Variance" value={difference} tone={tone} testId="audit-variance" />
        </span>
      }
    >
      <dl className={styles.band} data-kind="cash">
        <div>
          <dt>Expected</dt>
          <dd>{expected}</dd>
        </div>
        <div>
          <dt>Counted</dt>
          <dd>{counted}</dd>
        </div>
        <div data-sign={sign}>
          <dt>Variance</dt>
          <dd>{difference}</dd>
        </div>
      </dl>
    </CollapsibleSummary>
  )
})

interface CountsProps {
  title: string
  kind: 'note' | 'coin'
  faces: readonly Face[]
}

function Counts({ title, kind, faces }: CountsProps) {
  const audit = useApp().get(ActiveAudit)
  return (
    <section className={styles.counts}>
      <header>
        <h2>{title}</h2>
        <Button look="older" kind="text" label="Clear All" testId={`audit-clear-${kind}`} onTap={audit.clearCash} />
      </header>
      <div className={styles.tiles}>
        {faces.map((face) => (
          <CountTile key={face} field={`${kind}-${face}`} face={face} isNote={kind === 'note'} />
        ))}
      </div>
    </section>
  )
}

const CountTile = observer(function CountTile(props: { field: CashField; face: Face; isNote: boolean }) {
  const { field, face, isNote } = props
  const audit = useApp().get(ActiveAudit)
  const text = audit.typedCash.get(field) ?? ''
  const count = readCount(text)
  return (
    <div className={styles.tile} data-counted={count > 0 || undefined}>
      <Tag
        label={`₹${face}`}
        ink={isNote ? inkOf(GREEN) : 'var(--ink-soft)'}
        fill={isNote ? 'var(--good-fill)' : 'var(--container)'}
      />
      <span>{count > 0 && rupeesOf(count * face)}</span>
      <CustomTextField
        label={`₹${face} ${isNote ? 'notes' : 'coins'}`}
        isLabelHidden
        hint="0"
        keyboard="numeric"
        filter="whole"
        maxLength={6}
        value={text}
        testId={`audit-${field}`}
        onChange={(typed) => audit.typeCash(field, typed)}
      />
    </div>
  )
})
