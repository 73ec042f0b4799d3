/*
 * Draws the page where the user types the code sent to his phone. `OtpVerificationState` holds the
 * code, the timer and the requests, and closes the page itself once the code is accepted. The page
 * passes on typing and taps, and redraws when what it read from the state changes. Leaving by hand
 * is the one way out that is decided here.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState } from 'react'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { EditIcon, ForwardIcon, LockIcon } from '#kit/icons.ts'
import { OtpCodeField } from '#kit/OtpCodeField.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useBack, useBusy } from '#kit/stack/useLayer.ts'
import { useApp } from '#l10n/useApp.ts'
import { AttemptsLeft, ExpiryHint, ModernOtpStatus, ModernOtpTimer, OtpDetectedToast } from './codeStatus.tsx'
import styles from './login.module.css'
import { OlderPage } from './OlderPage.tsx'
import { OtpVerificationState } from './OtpVerificationState.ts'
import type { NextPlace, SentCode } from './screens.ts'

export default observer(function OtpVerificationScreen({ close, ...sent }: ScreenProps<SentCode, NextPlace>) {
  const app = useApp()
  // Made once for the life of the page. A resent code changes the state's own copy, not `sent`.
  const [page] = useState(() => new OtpVerificationState(app, sent, close))
  // `start` returns its own clean-up, which React runs when the page goes.
  useEffect(() => page.start(), [page])
  // `verify`, `resend`, `type` and `submitSoon` are handed on without their object, so they must
  // stay bound to it.
  const { code, state, message, busy, failures, timer, isResending, isDetected, verify, resend } = page
  const field = useRef<HTMLInputElement>(null)
  useBusy(busy)
  // The field is disabled while busy and can't hold the focus then. It gets it back when the work
  // ends, and also when the page first shows.
  useEffect(() => {
    if (!busy) field.current?.focus()
  }, [busy])
  // Made once, so `useBack` gets the same function at each drawing. With `owner` it leads back to
  // the owner page with those details; without, it closes with nothing.
  const [leave] = useState(() => () => {
    app.platform.haptics.light()
    close(sent.owner && { ...sent.owner, to: 'owner' })
  })
  useBack(leave)
  // While busy there is no back button, and "Change" has no handler.
  const back = busy ? undefined : leave
  return (
    <OlderPage onBack={back} testId="code-page">
      <span className={styles.sign} data-blue>
        <LockIcon />
      </span>
      <h1 className={styles.title}>Enter Verification Code</h1>
      <p className={styles.sub}>
        We sent a 6-digit code to <b className={styles.phone}>{sent.phone}</b>
      </p>
      <Tap className={styles.chip} data-reach testId="code-change" onTap={back}>
        <EditIcon /> Change
      </Tap>
      <div className={styles.panel} data-state={state}>
        <OtpCodeField
          ref={field}
          label="Verification code"
          boxSize="clamp(36px, (100cqw - 40px) / 6, 48px)"
          value={code}
          disabled={busy}
          hasError={state === 'error'}
          testId="code"
          onChange={page.type}
          onCompleted={page.submitSoon}
          onSubmit={verify}
        />
      </div>
      <ModernOtpStatus state={state} message={message} />
      <AttemptsLeft failures={failures} />
      <ModernOtpTimer timer={timer} isResending={isResending} resend={resend} />
      <CustomButton
        label="Verify Code"
        icon={<ForwardIcon />}
        isIconLast
        accent="var(--navy)"
        minHeight={58}
        busy={busy}
        testId="code-verify"
        onTap={code.length === 6 ? verify : undefined}
      />
      <ExpiryHint />
      {isDetected && <OtpDetectedToast />}
    </OlderPage>
  )
})
