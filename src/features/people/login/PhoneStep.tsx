/*
 * Takes the mobile number and asks for a code to be sent to it. The number lives in `login`, not
 * here, so it is still there when the user comes back from the code. The button and the keyboard's
 * submit both call `sendCode`, which moves to the next step by itself on success.
 */
import { observer } from 'mobx-react-lite'
import { typedIndianMobile } from '#core/phone/indianMobile.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { V2Field } from '#kit/controls/Field.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { Countdown, LoginPage, Logo, StepRow } from './LoginPage.tsx'
import styles from './steps.module.css'
import { loginTexts } from './texts/index.ts'
import type { V2LoginState } from './V2LoginState.ts'

export default observer(function PhoneStep({ login }: { login: V2LoginState }) {
  const t = useTexts(loginTexts)
  // The keyboard's submit has no guard here: `sendCode` returns at once while it is busy or a
  // pause runs.
  const { phone, busy, secondsLeft, setPhone, sendCode } = login
  // Only a pause takes the tap away. A number that is too short keeps it, so that `sendCode` can
  // say what is missing.
  const foot = (
    <>
      <V2Button
        minHeight={54}
        label={useTexts(commonTexts).continue}
        busy={busy}
        testId="v2-login-aage"
        onTap={secondsLeft > 0 ? undefined : sendCode}
      />
      <p className={styles.note}>{t.forAdults}</p>
      <p className={`${styles.note} ${styles.small}`} data-testid="v2-login-recaptcha">
        {t.recaptchaNotice}
      </p>
    </>
  )
  // The +91 is only drawn. `login.phone` holds the ten digits, and `fullPhone` puts the prefix
  // before them: 9000000001 is sent as +919000000001.
  return (
    <LoginPage login={login} top={<StepRow login={login} number={1} title={t.mobileNumber} />} foot={foot}>
      <Logo />
      <h1 className={styles.title}>{t.enterMobileNumber}</h1>
      <div className={styles.number}>
        <span className={styles.country}>+91</span>
        <V2Field
          label={t.mobileNumber}
          isLabelHidden
          hint=""
          keyboard="tel"
          enterKey="done"
          autoComplete="tel-national"
          autoFocus
          filter={typedIndianMobile}
          testId="v2-login-phone"
          value={phone}
          onChange={setPhone}
          onSubmit={sendCode}
        />
      </div>
      <Countdown login={login} testId="v2-login-phone-pause" />
    </LoginPage>
  )
})
