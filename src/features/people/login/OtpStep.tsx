/*
 * Draws the login step where the six-digit code is typed, entirely from the observable state in
 * `login`. What is typed goes to `otpBadla`, which also clears the last error. The field's
 * completion, its submit and the button all lead to `otpJaancho`, which returns at once while a
 * check is running, so two of them firing together do no harm.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useRef } from 'react'
import { phoneCodeTexts } from '#data/people/phone-code/texts/index.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { goToText } from '#kit/controls/typedText.ts'
import { OtpCodeField } from '#kit/OtpCodeField.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { Countdown, LoginPage, Logo, StepRow } from './LoginPage.tsx'
import styles from './steps.module.css'
import { loginTexts } from './texts/index.ts'
import type { V2LoginState } from './V2LoginState.ts'

export default observer(function OtpStep({ login }: { login: V2LoginState }) {
  const t = useTexts(loginTexts)
  const { codeBySms } = useTexts(phoneCodeTexts)
  // The methods are called without `login` in front of them, so they have to stay bound to their
  // object.
  const { code, busy, errorText, secondsLeft, isCodeComplete, otpBadla, otpJaancho, sendCode } = login
  const field = useRef<HTMLInputElement>(null)
  // At the start, and again after each check: it can't keep the focus while it is disabled. What is typed then takes the
  // place of the wrong code.
  useEffect(() => {
    // Runs after the render in which `busy` fell, when the field is enabled again and can take the
    // focus.
    if (!busy) goToText(field.current)
  }, [busy])
  // With five digits the button has no tap, but the field's submit still reaches `otpJaancho`,
  // which then asks for all six. `useTexts` is a hook, so this element must be built on every
  // render, not under a condition.
  const foot = (
    <V2Button
      minHeight={54}
      label={useTexts(commonTexts).continue}
      busy={busy}
      testId="v2-login-aage"
      onTap={isCodeComplete ? otpJaancho : undefined}
    />
  )
  return (
    <LoginPage login={login} top={<StepRow login={login} number={2} title="OTP" />} foot={foot}>
      <Logo />
      <h1 className={styles.title}>{codeBySms}</h1>
      <p className={styles.sentTo} data-testid="v2-login-otp-bheja">
        {t.codeSentTo(`+91 ${login.phone.trim()}`)}
      </p>
      <OtpCodeField
        ref={field}
        label={codeBySms}
        boxSize="clamp(36px, (100cqw - 40px) / 6, 52px)"
        testId="v2-otp"
        value={code}
        disabled={busy}
        hasError={errorText !== ''}
        onChange={otpBadla}
        onCompleted={otpJaancho}
        onSubmit={otpJaancho}
      />
      {secondsLeft < 1 ? (
        <Tap className={styles.again} testId="v2-login-dobara" onTap={busy ? undefined : sendCode}>
          {t.sendAgain}
        </Tap>
      ) : (
        <Countdown login={login} testId="v2-login-dobara-ghadi" />
      )}
    </LoginPage>
  )
})
