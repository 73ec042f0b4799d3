/*
 * Takes a new owner's name and email and hands the next place of the sign-up flow to close.
 * PreRegistrationState holds the fields, the errors and the check of the address; the screen draws
 * them as an observer and reports typing and taps back. A proof kept for the phone at the first
 * render closes the page straight away towards firmWithShops. Otherwise the owner fills in the
 * form, and goOn either yields the next place or leaves the page open.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { AvailabilitySign } from '#classic/kit/controls/AvailabilityNote.tsx'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { CallIcon, InfoIcon, MailIcon, PersonIcon } from '#kit/icons.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useBusy } from '#kit/stack/useLayer.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './login.module.css'
import { OlderPage } from './OlderPage.tsx'
import { PreRegistrationState } from './PreRegistrationState.ts'
import type { NewOwner, NextPlace } from './screens.ts'

export default observer(function PreRegistrationScreen({ close, ...owner }: ScreenProps<NewOwner, NextPlace>) {
  const app = useApp()
  // Built once per mounted page, so typed text survives later renders; a later change of the owner
  // props doesn't reach it.
  const [state] = useState(() => new PreRegistrationState(app, owner))
  // Until the first press the name field shows no error and the email field shows takenError
  // alone. After it, isAsked also brings up the errors for empty and malformed input.
  const { fullName, email, busy, isAsked, isProved, phone, nameError, emailError, takenError, availability } = state
  useBusy(busy)
  // Frozen at the first render: a token that enters the store later doesn't pull the page away
  // from somebody who is typing.
  const [hasKeptProof] = useState(state.hasKeptProof)
  useEffect(() => {
    if (hasKeptProof) close({ to: 'firmWithShops', phone })
  }, [hasKeptProof, phone, close])
  useEffect(() => {
    // An email that came with the owner gets its check without a keystroke. If it is empty or
    // malformed, this merely clears the availability.
    state.askForEmail()
    return () => availability.clear()
  }, [state, availability])
  // Serves both Enter in the email field and the button. An undefined result means stay here,
  // since the state has already set or shown what is in the way.
  const goOn = async () => {
    app.platform.haptics.light()
    const next = await state.goOn()
    if (next) close(next)
  }
  const { answer, isChecking } = availability
  return (
    <OlderPage onBack={busy ? undefined : () => close()} testId="owner-page">
      <h1 className={styles.title}>Create Account</h1>
      <p className={styles.sub}>We need a few details to get started</p>
      <CustomTextField
        label="Full Name"
        hint="John Doe"
        icon={<PersonIcon />}
        autoComplete="name"
        autoCapitalize="words"
        disabled={busy}
        error={isAsked ? nameError : ''}
        value={fullName}
        testId="owner-name"
        onChange={state.setFullName}
      />
      <CustomTextField
        label="Email"
        hint="ramesh@example.com"
        icon={<MailIcon />}
        keyboard="email"
        autoComplete="email"
        autoCapitalize="none"
        enterKey="done"
        disabled={busy}
        isGood={answer === 'free'}
        error={isAsked ? emailError : takenError}
        trailing={email && !isProved && <AvailabilitySign isChecking={isChecking} free={answer && answer === 'free'} />}
        value={email}
        testId="owner-email"
        onChange={state.setEmail}
        onSubmit={goOn}
      />
      <p className={styles.note}>
        <InfoIcon />
        {isProved
          ? 'Phone verified. Please complete your details to continue.'
          : "We'll send a verification code to your phone number"}
      </p>
      <CustomButton
        label={isProved ? 'Continue' : 'Send OTP'}
        minHeight={54}
        busy={busy}
        testId="owner-go"
        onTap={goOn}
      />
      <p className={styles.chip}>
        <CallIcon /> {phone}
      </p>
    </OlderPage>
  )
})
