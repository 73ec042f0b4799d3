/*
 * Asks for the second factor and closes with the login that the check returns. TwoFactorState
 * holds the code, the kind of code and the outcome; a check without a login leaves the page open
 * with the state's error. A code from the authenticator goes off as soon as it is complete, while
 * a recovery code waits for Enter or the button. Going back closes the page without a value.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState } from 'react'
import type { VerifyOtpResponse } from '#data/people/account/authRecords.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { ShieldIcon } from '#kit/icons.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useBusy } from '#kit/stack/useLayer.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './login.module.css'
import { OlderPage } from './OlderPage.tsx'
import { TwoFactorState } from './TwoFactorState.ts'

type Props = ScreenProps<{ readonly pendingToken: string }, VerifyOtpResponse>

export default observer(function TwoFactorScreen({ pendingToken, close }: Props) {
  const app = useApp()
  // Tied to the pendingToken of the first render; another token needs a newly mounted page.
  const [state] = useState(() => new TwoFactorState(app, pendingToken))
  const { code, usesRecovery, busy, error, isComplete, switchMode } = state
  const field = useRef<HTMLInputElement & HTMLTextAreaElement>(null)
  useBusy(busy)
  // At the start, after each check and each change of the kind of code.
  // biome-ignore lint/correctness/useExhaustiveDependencies: another kind of code is another field to the user
  useEffect(() => {
    // The field is disabled during a check and can't hold the focus then, so it gets it back when
    // busy ends.
    if (!busy) field.current?.focus()
  }, [busy, usesRecovery])
  const verify = async () => {
    const login = await state.verify()
    if (login) close(login)
  }
  const type = (text: string) => {
    state.type(text)
    // Asks the state afresh, because the isComplete taken above belongs to the last render. When
    // the sixth digit arrives, that one is still false while state.isComplete is already true. The
    // promise isn't awaited, as the field expects no result from typing.
    if (!usesRecovery && state.isComplete) void verify()
  }
  // Back and the switch have no action while busy, so the kind of code can't be changed from here
  // under a running check. The button gets its action only with a complete code.
  return (
    <OlderPage onBack={busy ? undefined : () => close()} testId="two-factor">
      <span className={styles.sign}>
        <ShieldIcon />
      </span>
      <h1 className={styles.title}>Two-factor authentication</h1>
      <p className={styles.sub}>
        {usesRecovery
          ? 'Enter one of your saved recovery codes.'
          : 'Enter the 6-digit code from your authenticator app.'}
      </p>
      <div className={styles.plainCode}>
        <CustomTextField
          ref={field}
          label={usesRecovery ? 'Recovery code' : 'Code'}
          isLabelHidden
          hint={usesRecovery ? 'xxxxx-xxxxx' : '••••••'}
          keyboard={usesRecovery ? 'text' : 'numeric'}
          autoCapitalize="none"
          autoComplete={usesRecovery ? 'off' : 'one-time-code'}
          enterKey="done"
          value={code}
          disabled={busy}
          error={error}
          testId="two-factor-code"
          onChange={type}
          onSubmit={verify}
        />
      </div>
      <CustomButton
        label="Verify & sign in"
        minHeight={54}
        busy={busy}
        testId="two-factor-verify"
        onTap={isComplete ? verify : undefined}
      />
      <Tap className={styles.link} testId="two-factor-switch" onTap={busy ? undefined : switchMode}>
        {usesRecovery ? 'Use authenticator code instead' : "Can't access your authenticator? Use a recovery code"}
      </Tap>
    </OlderPage>
  )
})
