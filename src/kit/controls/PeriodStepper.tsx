import type { ReactNode } from 'react'
import { dateControlTexts } from '#kit/dates/texts/index.ts'
import { BackIcon, NextIcon } from '#kit/icons.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './PeriodStepper.module.css'
import { Tap } from './Tap.tsx'

interface PeriodStepperProps {
  label: ReactNode
  /** Without one, its arrow is faded and does nothing. */
  onPrev?: (() => unknown) | undefined
  onNext?: (() => unknown) | undefined
  prevLabel?: string
  nextLabel?: string
  /** The label's; the arrows add "-prev" and "-next". */
  testId?: string
  prevTestId?: string | undefined
  nextTestId?: string | undefined
}

/** A day, month or other period with an arrow on each side. It takes the colour of the text around it. */
export function PeriodStepper({ label, onPrev, onNext, prevLabel, nextLabel, testId, ...keys }: PeriodStepperProps) {
  const t = useTexts(dateControlTexts)
  const { prevTestId = testId && `${testId}-prev`, nextTestId = testId && `${testId}-next` } = keys
  return (
    <div className={styles.stepper}>
      <Tap className={styles.arrow} aria-label={prevLabel ?? t.previousPeriod} testId={prevTestId} onTap={onPrev}>
        <BackIcon />
      </Tap>
      <output className={styles.label} data-testid={testId}>
        {label}
      </output>
      <Tap className={styles.arrow} aria-label={nextLabel ?? t.nextPeriod} testId={nextTestId} onTap={onNext}>
        <NextIcon />
      </Tap>
    </div>
  )
}
