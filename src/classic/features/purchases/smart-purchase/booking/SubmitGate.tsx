/*
 * Asks for a last yes before a bill is booked with what is odd about it. askGate opens the dialog
 * for a finished Gate, which already says what to show and which sections have to be ticked; the
 * dialog only keeps the ticks and compares them with that list. The submit button gets its action
 * when every required key is ticked. The tick for the bill's sums is also passed on through
 * onReconcile, apart from the final answer.
 */
import { type CSSProperties, useState } from 'react'
import { DialogFrame } from '#classic/kit/forms/DialogFrame.tsx'
import type { App } from '#core/App.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CheckRow } from '#kit/controls/CheckRow.tsx'
import { CheckedSealIcon, OctagonIcon } from '#kit/icons.ts'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { pageStack } from '#kit/stack/PageStack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { reviewTexts } from '../review/texts/index.ts'
import styles from './booking.module.css'
import type { Gate, GateSection } from './gate.ts'
import { bookingTexts } from './texts/index.ts'

interface Props {
  gate: Gate
  /** He has ticked, or unticked, that the bill's sums are off. */
  onReconcile: (isSeen: boolean) => void
  onAnswer: (yes: boolean) => void
}

/** The last look at what is odd about a bill. true: it is booked as it is. */
export const askGate = async (app: App, gate: Gate, onReconcile: Props['onReconcile']): Promise<boolean> =>
  (await pageStack.push<boolean>({
    as: 'dialog',
    shape: { label: titleOf(app.get(Bhasha).of(bookingTexts), gate), dismissable: 'back' },
    // Both buttons close with a boolean. Going back closes without one, and the comparison with
    // true turns that into a no.
    content: (close) => <SubmitGate gate={gate} onReconcile={onReconcile} onAnswer={close} />,
  })) === true

/**
 * Used for the dialog's label and for its visible heading, so the two can't drift apart.
 */
const titleOf = (t: TextsOf<typeof bookingTexts>, { required }: Gate) =>
  required.length > 0 ? t.reviewBefore : t.confirmAndSubmit
/**
 * The colour reaches the stylesheet as the --tone property of each section. The tone is looks
 * only: whether a tick is needed depends on required.
 */
const TONES: Readonly<Record<GateSection['tone'], string>> = {
  bad: 'var(--red-deep)',
  warn: 'var(--amber-deep)',
  hint: 'var(--orange-deep)',
}

function SubmitGate({ gate, onReconcile, onAnswer }: Props) {
  const t = useTexts(bookingTexts)
  const { vendorNamed } = useTexts(reviewTexts)
  const { count, vendorName, sections, required } = gate
  // Holds section keys and starts empty with each opening, so ticks from an earlier look don't
  // count here.
  const [ticked, setTicked] = useState<readonly string[]>([])
  const tick = (key: string, isTicked: boolean) => {
    setTicked(isTicked ? [...ticked, key] : ticked.filter((one) => one !== key))
    // Told at the tick itself and not at the submit, so the caller hears of it even when he goes
    // back afterwards. Unticking tells it false. The key has to stay the one that gateOf gives to
    // this section.
    if (key === 'recon') onReconcile(isTicked)
  }
  // With nothing required this is true from the start. With 'math' and 'dupe' required, ticking
  // 'math' and 'zero' isn't enough, as extra ticks don't count.
  const isReady = required.every((key) => ticked.includes(key))
  // Hidden from screen readers, because the heading beside it already says the same in words.
  const sign = { width: 24, height: 24, 'aria-hidden': true } as const
  const icon =
    required.length > 0 ? (
      <OctagonIcon {...sign} color="var(--red-deep)" />
    ) : (
      <CheckedSealIcon {...sign} color="var(--green-deep)" />
    )
  return (
    <DialogFrame
      title={
        <>
          {icon}
          {titleOf(t, gate)}
        </>
      }
    >
      <div className={styles.sections}>
        <p data-testid="gate-count">{t.submitting(count)}</p>
        {vendorName && (
          <p data-testid="gate-vendor">
            <b>{vendorNamed(vendorName)}</b>
          </p>
        )}
        {sections.map(({ key, tone, title, lines }) => (
          <div key={key} className={styles.section} style={{ '--tone': TONES[tone] } as CSSProperties}>
            <CheckRow
              checked={ticked.includes(key)}
              testId={`gate-${key}`}
              onChange={(isTicked) => tick(key, isTicked)}
            >
              <b>{title}</b>
              <small>{lines.join('\n')}</small>
            </CheckRow>
          </div>
        ))}
      </div>
      <SideBySide>
        <CustomButton kind="outlined" label={t.goBack} testId="gate-back" onTap={() => onAnswer(false)} />
        <CustomButton
          accent="var(--green-deep)"
          label={t.submit}
          testId="ai-purchase-preflight-haan"
          onTap={isReady ? () => onAnswer(true) : undefined}
        />
      </SideBySide>
    </DialogFrame>
  )
}
