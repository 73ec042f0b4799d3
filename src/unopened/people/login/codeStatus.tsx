/*
 * Draws what surrounds the entry of a code: the time left, the way to another code, the outcome of
 * a check and the tries that remain. Only the timer observes a service; the other pieces draw what
 * their props say. Whoever shows them owns the state and does the sending.
 */
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { CheckIcon, ClockIcon, ErrorMarkIcon, InfoIcon, MailIcon, RefreshIcon, TimerIcon } from '#kit/icons.ts'
import type { OTPTimerService } from '#unopened/people/phone-code/OTPTimerService.ts'
import styles from './codeStatus.module.css'
import { MOST_FAILURES, type OTPState } from './OtpVerificationState.ts'

type Tone = 'good' | 'warn' | 'bad' | 'plain'

/**
 * What `resend` returns is ignored, so its progress has to come back through `isResending`, which
 * also takes the tap away while a message is on its way.
 */
interface Resending {
  readonly resend: () => unknown
  readonly isResending: boolean
}

/** How long the code lives, and the way to another one. */
export const ModernOtpTimer = observer(function ModernOtpTimer({
  timer,
  ...again
}: { timer: OTPTimerService } & Resending) {
  // Both numbers are read here, inside the observer. `Expired` observes nothing itself and gets
  // the wait as a plain number, so its countdown goes on only because this component is drawn
  // anew.
  const { remainingSeconds: left, cooldownSeconds: wait } = timer
  if (left < 1) return <Expired wait={wait} {...again} />
  // 121 seconds and more are plain, 61 to 120 warn, 60 and less are bad.
  const tone: Tone = left > 120 ? 'plain' : left > 60 ? 'warn' : 'bad'
  // 125 seconds give 2 and 5, padded to `02:05`.
  const time = [Math.floor(left / 60), left % 60].map((part) => `${part}`.padStart(2, '0')).join(':')
  return (
    <div className={styles.timer}>
      <p className={styles.time} data-tone={tone} data-testid="code-time">
        <ClockIcon /> {time}
      </p>
      {wait > 0 ? (
        <p className={styles.wait} data-testid="code-wait">{`Resend in ${wait}s`}</p>
      ) : (
        <Tap
          className={styles.resend}
          data-reach
          testId="code-resend"
          onTap={again.isResending ? undefined : again.resend}
        >
          Resend code
        </Tap>
      )}
    </div>
  )
})

/**
 * A code can run out while the wait for the next one still lasts, so the button appears only when
 * `wait` has reached 0.
 */
const Expired = ({ wait, resend, isResending }: { wait: number } & Resending) => (
  <div className={styles.timer}>
    <p className={styles.time} data-tone="bad" data-testid="code-expired">
      <TimerIcon /> Code expired
    </p>
    {wait > 0 ? (
      <p className={styles.wait}>{`Resend in ${wait}s`}</p>
    ) : (
      <div className={styles.again}>
        <CustomButton
          label={isResending ? 'Sending...' : 'Request new code'}
          icon={isResending ? <Ring size={16} /> : <RefreshIcon />}
          radius={999}
          accent="var(--navy)"
          testId="code-request"
          onTap={isResending ? undefined : resend}
        />
      </div>
    )}
  </div>
)

/** How the entry of a code stands, in one line. */
export function ModernOtpStatus({ state, message }: { state: OTPState; message: string }) {
  switch (state) {
    case 'idle':
      return null
    case 'smsDetected':
      return <InlineStatus icon={<MailIcon />} text="Code detected" tone="good" />
    case 'verifying':
      return (
        <p className={styles.verifying} role="status">
          <Ring size={16} /> Verifying...
        </p>
      )
    case 'success':
      return (
        <span key="success" className={styles.success} role="img" aria-label="Code accepted" data-testid="code-success">
          <CheckIcon />
        </span>
      )
    case 'error':
      // An empty message falls back to the general sentence too, which `??` would not do.
      return (
        <InlineStatus icon={<ErrorMarkIcon />} text={message || 'Invalid code. Please try again.'} tone="bad" shakes />
      )
    case 'expired':
      return <InlineStatus icon={<TimerIcon />} text="Code expired. Please request a new one." tone="bad" />
  }
}

interface InlineStatusProps {
  icon: ReactNode
  text: string
  tone: Tone
  shakes?: boolean
}

/**
 * The text is the key: another text makes React replace the paragraph instead of changing it, so
 * an animation on it starts afresh. The same text twice keeps the element.
 */
const InlineStatus = ({ icon, text, tone, shakes }: InlineStatusProps) => (
  <p key={text} className={styles.status} data-tone={tone} data-shakes={shakes} role="alert" data-testid="code-status">
    <span aria-hidden="true">{icon}</span>
    <span className={styles.words} data-lines="4">
      {text}
    </span>
  </p>
)

/** How many codes he may still get wrong. */
export function AttemptsLeft({ failures }: { failures: number }) {
  // Nothing is shown before the first failure or once the tries are used up, so `left` is at least
  // 1.
  if (failures < 1 || failures >= MOST_FAILURES) return null
  const left = MOST_FAILURES - failures
  return (
    <p className={styles.attempts} data-tone={failures < 3 ? 'warn' : 'bad'} data-testid="code-attempts">
      {`${left} ${left === 1 ? 'attempt' : 'attempts'} remaining`}
    </p>
  )
}

/**
 * The ten minutes are fixed words, not read from the timer; a change of the limit has to be made
 * here as well.
 */
export const ExpiryHint = () => (
  <p className={styles.hint}>
    <InfoIcon /> Code expires in 10 minutes. Check SMS inbox.
  </p>
)

export const OtpDetectedToast = () => (
  <p className={styles.toast} role="status" data-testid="code-detected">
    <MailIcon /> OTP detected
  </p>
)
