/*
 * Signs a user in with phone number and code on one page, drawn according to the stage of
 * SalesmanLoginState. The main button and Enter ask for a code while there is no code field, and
 * check the code once there is one. The state received close at construction and leaves the page
 * by itself, so the handlers here don't wait for a result. Effects tie the state to the page's
 * life and move the focus to the code field when it can be used.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState } from 'react'
import { Page } from '#classic/kit/layout/Page.tsx'
import { typedIndianMobile } from '#core/phone/indianMobile.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { goToText } from '#kit/controls/typedText.ts'
import { EditIcon, RefreshIcon } from '#kit/icons.ts'
import { FormError } from '#kit/layout/FormError.tsx'
import { OtpCodeField } from '#kit/OtpCodeField.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useBusy } from '#kit/stack/useLayer.ts'
import shared from '#kit/theme/shared.module.css'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { ResponsiveContainer } from '#unopened/kit/layout/ResponsiveContainer.tsx'
import styles from './login.module.css'
import { SalesmanLoginState } from './SalesmanLoginState.ts'
import type { NextPlace } from './screens.ts'

export default observer(function SalesmanLoginScreen({ close }: ScreenProps<object, NextPlace>) {
  const app = useApp()
  const t = useTexts(commonTexts)
  // The state keeps the close of the first render; a later one isn't passed on.
  const [state] = useState(() => new SalesmanLoginState(app, close))
  // start returns its own ending, and the arrow passes that to React as the cleanup. Without this
  // call the state would take the page for closed and drop the answers it waits for.
  useEffect(() => state.start(), [state])
  // hasCode covers 'verifying' as well as 'otpSent', so the code field stays in place, only
  // disabled, while a code is being checked.
  const { stage, phone, code, error, busy, hasCode, countdown } = state
  // With a code field open, 12 seconds left makes the link read "Resend in 12s" and takes away its
  // tap; at 0 it reads "Resend" and works. Before that stage the same number appears as a line of
  // its own.
  const { secondsLeft } = countdown
  const number = useRef<HTMLInputElement & HTMLTextAreaElement>(null)
  const codeField = useRef<HTMLInputElement>(null)
  useBusy(busy)
  useEffect(() => {
    // Runs after a code was sent and again after a failed check, since both end in 'otpSent'.
    // During the check the field is disabled and couldn't take the focus.
    if (stage === 'otpSent' && !busy) goToText(codeField.current)
  }, [stage, busy])
  const changeNumber = () => {
    app.platform.haptics.light()
    // Puts the stage back to 'idle', which lifts readOnly from the number field. The focus waits a
    // frame so that this render can come first.
    state.changeNumber()
    // What he types now takes the old number's place.
    requestAnimationFrame(() => goToText(number.current))
  }
  // The number is read-only outside 'idle' because the code and the proof belong to it, and later
  // steps read it again. The code boxes share the container's width less 40px: 328px gives 288 / 6
  // = 48px, the upper limit, and 256px gives 216 / 6 = 36px, the lower one.
  return (
    <Page testId="older-login">
      <header className={styles.hero} data-small={hasCode || undefined}>
        <p className={styles.name}>Brevanto</p>
        {!hasCode && <p>भरोसे का डिजिटल बही-खाता</p>}
      </header>
      <ResponsiveContainer padding="24px">
        <div className={shared.stack16}>
          <CustomTextField
            ref={number}
            label="मोबाइल नंबर"
            hint="अपना मोबाइल नंबर"
            message="इसी नंबर पर OTP आएगा"
            prefix="+91"
            keyboard="tel"
            enterKey="done"
            filter={typedIndianMobile}
            value={phone}
            readOnly={stage !== 'idle'}
            trailing={
              hasCode && (
                <Tap className={styles.change} testId="older-login-change" onTap={busy ? undefined : changeNumber}>
                  <EditIcon /> {t.edit}
                </Tap>
              )
            }
            testId="older-login-phone"
            onChange={state.setPhone}
            onSubmit={state.sendCode}
          />
          {hasCode && (
            <div className={styles.code}>
              <p>OTP आपके मोबाइल पर भेजा — यहाँ डालिए</p>
              <OtpCodeField
                ref={codeField}
                label="OTP"
                boxSize="clamp(36px, (100cqw - 40px) / 6, 48px)"
                value={code}
                disabled={busy}
                hasError={error !== ''}
                testId="older-login-code"
                onChange={state.setCode}
                onCompleted={state.verify}
                onSubmit={state.verify}
              />
              <Tap
                className={styles.link}
                testId="older-login-resend"
                onTap={busy || secondsLeft > 0 ? undefined : state.resend}
              >
                <RefreshIcon /> {secondsLeft > 0 ? `Resend in ${secondsLeft}s` : 'Resend'}
              </Tap>
            </div>
          )}
          {!hasCode && secondsLeft > 0 && (
            <p className={styles.sub} data-testid="older-login-pause">
              {countdown.isPause ? t.requestsPaused(secondsLeft) : t.resendIn(secondsLeft)}
            </p>
          )}
          <FormError text={error} testId="older-login-error" />
          <CustomButton
            label={hasCode ? 'अंदर आएँ' : 'OTP भेजें'}
            minHeight={56}
            busy={busy}
            testId="older-login-go"
            onTap={hasCode ? state.verify : state.sendCode}
          />
          <p className={styles.sub}>दिक़्क़त हो तो अपने प्रबंधक को बताइए</p>
          <p className={styles.small}>
            This site is protected by reCAPTCHA and the Google Privacy Policy and Terms of Service apply.
          </p>
        </div>
      </ResponsiveContainer>
    </Page>
  )
})
