/*
 * Lets the user count the cash of the running audit by note and coin, compares it with what the
 * books expect, and submits the result. The typed counts, the notes and the expected amount live
 * in ActiveAudit, so the summary, both count sections and the submit button work on the same state
 * without passing it between them. Typing goes through typeCash, and the summary follows as an
 * observer. Submitting first makes sure the expected amount is known, then asks about an empty
 * count, then saves, and onDone is called last.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, useCallback, useEffect } from 'react'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { CollapsibleSummary } from '#classic/kit/layout/CollapsibleSummary.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { Stat } from '#classic/kit/layout/Stat.tsx'
import { StateView } from '#classic/kit/layout/StateView.tsx'
import type { App } from '#core/App.ts'
import { keptAnyway } from '#core/drafts/Work.ts'
import { formatWholeSignedRupees } from '#core/money/amountText.ts'
import { ActiveAudit } from '#data/stock/audits/ActiveAudit.ts'
import { AUDIT_COINS, AUDIT_NOTES, type Face, wholeRupees } from '#data/stock/audits/auditFigures.ts'
import { NoteCounts } from '#kit/cash/NoteCounts.tsx'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { SureRow } from '#kit/forms/SureForm.tsx'
import { MoneyIcon } from '#kit/icons.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { signedRupees } from './auditLooks.ts'
import styles from './audits.module.css'
import { afterStep } from './startAudit.ts'
import { auditTexts } from './texts/index.ts'
import { useNewBooks } from './useNewBooks.ts'

const GREEN = 'var(--green-live)'

/**
 * Shared with the inventory step, so the parent can treat both alike: it supplies the app bar and
 * learns through onDone when to leave the step.
 */
export interface StepProps {
  top: ReactNode
  /** The audit is completed. */
  onDone: () => void
}

export const CashAuditScreen = observer(function CashAuditScreen({ top, onDone }: StepProps) {
  const t = useTexts(auditTexts)
  const older = useTexts(olderTexts)
  const app = useApp()
  const audit = app.get(ActiveAudit)
  // renewExpectedCash is taken off its object and used as an effect dependency, so it must work
  // unbound and stay the same function between renders; a new one each time would run the effect
  // after every render.
  const { cashStep, notes, renewExpectedCash } = audit
  // Asks for the expected cash when the screen appears. This and the next hook stand before the
  // early return because React needs the same hooks in each render, so they also run when there is
  // no cash to count.
  useEffect(() => renewExpectedCash(), [renewExpectedCash])
  useNewBooks(renewExpectedCash)
  // A stock audit has a session but no cash to count, so having a session is not enough to go on.
  // Checking cashStep also lets the code below read cashStep.saving.
  if (!audit.countsCash || !cashStep) {
    return (
      <Page top={top}>
        <StateView
          icon={<MoneyIcon width={48} color={GREEN} />}
          title={t.noCashAudit}
          text={t.startCashAudit}
          testId="audit-no-cash"
        />
      </Page>
    )
  }
  // Clearing can't be taken back from here, hence the question first. The button loses its handler
  // while the audit is being submitted, so the counts can't be reset under a running save.
  const reset = async () => {
    const isSure = await confirm({
      title: t.askResetCount,
      text: t.resetExplained,
      yes: older.reset,
      danger: true,
      yesTestId: 'audit-reset-yes',
    })
    if (isSure) audit.clearCash()
  }
  // Each step can stop the chain: an expected amount that can't be had, a "go back" on the
  // question, a save that ends in anything but "saved", or a falsy answer from afterStep. The
  // typed counts stay as they are in the first two cases.
  const submit = async () => {
    if (!(await audit.knowExpectedCash())) return
    // Read after the wait above, so it uses the current figures. With 5000 expected and nothing
    // counted the user is asked; with 0 expected an empty drawer is a plausible count and goes
    // straight through.
    const isNothing = audit.countedCash === 0 && audit.expectedCash?.value !== 0
    if (isNothing && !(await askAboutNothing(app))) return
    if ((await audit.submitCashAudit()) === 'saved' && (await afterStep(app, audit, 'cash'))) onDone()
  }
  return (
    <Page work={keptAnyway} top={top} testId="audit-cash">
      <CashSummary />
      <div className={styles.form}>
        <Counts title={t.notesCounted} kind="note" faces={AUDIT_NOTES} />
        <Counts title={t.coins} kind="coin" faces={AUDIT_COINS} />
        <CustomTextField
          label={t.additionalNotes}
          hint={t.notesHint}
          lines={6}
          value={notes}
          testId="audit-notes"
          onChange={audit.typeNotes}
        />
        <SureRow>
          <CustomButton
            kind="outlined"
            label={older.reset}
            minHeight={54}
            testId="audit-reset"
            onTap={audit.isSubmitting ? undefined : reset}
          />
          <SureButton
            of={cashStep.saving}
            accent="var(--green-deep)"
            label={t.submitCashCount}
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

/**
 * Runs from an event handler, outside rendering, where hooks can't be called, so the texts are
 * fetched from Bhasha directly.
 */
const askAboutNothing = (app: App) => {
  const t = app.get(Bhasha).of(auditTexts)
  const older = app.get(Bhasha).of(olderTexts)
  return confirm({
    title: t.nothingCounted,
    text: t.askNothing,
    yes: t.submitAnyway,
    no: older.goBack,
    danger: true,
    yesTestId: 'audit-nothing-yes',
  })
}

/**
 * Compares counted with expected cash, once in the short header and once in the full band. With
 * 5000 expected and 4850 counted, the difference reads "-₹150" in red.
 */
const CashSummary = observer(function CashSummary() {
  const t = useTexts(auditTexts)
  const { expectedCash, countedCash, cashVariance } = useApp().get(ActiveAudit)
  const known = expectedCash?.value
  // Before the first note is counted, all that the books say would be missing.
  const isCounted = countedCash !== 0 || known === 0
  // Left undefined before counting starts, so the difference shows a dash instead of the whole
  // expected sum as a loss.
  const variance = isCounted ? cashVariance : undefined
  // A known amount wins even if a later attempt failed. Without one, a dash stands for a failure
  // and dots for an answer still to come.
  const expected = known === undefined ? (expectedCash?.hasFailed ? '—' : '...') : formatWholeSignedRupees(known)
  const counted = isCounted ? formatWholeSignedRupees(countedCash) : '—'
  const difference = variance === undefined ? '—' : signedRupees(variance)
  // The sign is taken from the rounded amount so that colour and text agree: a variance of -0.5
  // reads "+₹0" and must not turn red.
  const sign = Math.sign(wholeRupees(variance ?? 0))
  const tone = sign === 0 ? undefined : sign < 0 ? 'var(--red-deep)' : 'var(--green-deep)'
  return (
    <CollapsibleSummary
      id="cash_audit"
      header={
        <span className={styles.stats}>
          <Stat as="inline" label={t.expected} value={expected} testId="audit-expected" />
          <Stat as="inline" label={t.countedSum} value={counted} testId="audit-counted" />
          <Stat as="inline" label={t.variance} value={difference} tone={tone} testId="audit-variance" />
        </span>
      }
    >
      <dl className={styles.band} data-kind="cash">
        <div>
          <dt>{t.expected}</dt>
          <dd>{expected}</dd>
        </div>
        <div>
          <dt>{t.countedSum}</dt>
          <dd>{counted}</dd>
        </div>
        <div data-sign={sign}>
          <dt>{t.variance}</dt>
          <dd>{difference}</dd>
        </div>
      </dl>
    </CollapsibleSummary>
  )
})

/**
 * kind does more than choose words: it is the first part of the key under which each count is
 * stored.
 */
interface CountsProps {
  title: string
  kind: 'note' | 'coin'
  faces: readonly Face[]
}

const Counts = observer(function Counts({ title, kind, faces }: CountsProps) {
  const t = useTexts(auditTexts)
  const older = useTexts(olderTexts)
  const audit = useApp().get(ActiveAudit)
  // The key joins kind and face, as in "note-10" and "coin-10", so that a note and a coin of equal
  // value keep separate counts. The lookup in textOf below must build the key in the same way, or
  // typed text would vanish from its field.
  const type = useCallback((face: Face, text: string) => audit.typeCash(`${kind}-${face}`, text), [audit, kind])
  return (
    <section className={styles.counts}>
      <header>
        <h2>{title}</h2>
        <CustomButton kind="text" label={older.clearAll} testId={`audit-clear-${kind}`} onTap={audit.clearCash} />
      </header>
      <NoteCounts
        notes={faces}
        head={kind === 'coin' ? title : undefined}
        textOf={(face) => audit.typedCash.get(`${kind}-${face}`) ?? ''}
        onType={type}
        maxLength={6}
        labelOf={t[kind === 'note' ? 'notesOf' : 'coinsOf']}
        testId={`audit-${kind}`}
      />
    </section>
  )
})
