/*
 * Gives the login steps a common frame of content, error line and foot, and the parts that several
 * steps can use. LoginPage only places what it is given. StepRow, ErrorBox and Countdown read
 * login themselves and are observers, so a change there redraws them without the whole page.
 */
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { Tap } from '#kit/controls/Tap.tsx'
import { FormError } from '#kit/layout/FormError.tsx'
import shared from '#kit/theme/shared.module.css'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import BackArrow from '~icons/ic/baseline-arrow-back'
import ChatBubble from '~icons/ic/baseline-chat-bubble-outline'
import styles from './LoginPage.module.css'
import { loginTexts } from './texts/index.ts'
import type { V2LoginState } from './V2LoginState.ts'

interface LoginPageProps {
  /** What it says is wrong stands between content and foot, and so in view however long the content is. */
  login?: V2LoginState
  /** Above the content: where the user stands, and the way back. */
  top?: ReactNode
  /** Stays at the foot of the page, above the keyboard. */
  foot: ReactNode
  children: ReactNode
}

/**
 * Not an observer: a value of login read directly in here would not be followed. Without login
 * there is no error line.
 */
export const LoginPage = ({ login, top, foot, children }: LoginPageProps) => (
  <div className={styles.page} data-look="v2">
    <div className={styles.content}>
      {top}
      {children}
    </div>
    {login && <ErrorBox login={login} />}
    <div className={styles.foot}>{foot}</div>
  </div>
)

export function Logo() {
  return (
    <div className={styles.logo}>
      <span className={styles.sign}>
        <ChatBubble />
      </span>
      <div>
        <p className={styles.name}>{useTexts(commonTexts).appName}</p>
        <p className={shared.soft}>{useTexts(loginTexts).tagline}</p>
      </div>
    </div>
  )
}

interface StepRowProps {
  login: V2LoginState
  /**
   * The text speaks of three steps, so a fourth needs a new wording as well as a wider type.
   */
  number: 1 | 2 | 3
  title: string
}

export const StepRow = observer(function StepRow({ login, number, title }: StepRowProps) {
  const { back } = useTexts(commonTexts)
  const text = useTexts(loginTexts).stepOfThree(number, title)
  // While a request runs the arrow has no handler, so the user can't step back before its answer
  // has arrived.
  return (
    <div className={styles.steps}>
      <Tap
        className={styles.back}
        aria-label={back}
        title={back}
        testId="v2-login-peeche"
        onTap={login.busy ? undefined : login.peeche}
      >
        <BackArrow />
      </Tap>
      <span data-testid="v2-login-kadam">{text}</span>
    </div>
  )
})

/**
 * The box is drawn even when there is no error; FormError gets the text as it stands.
 */
const ErrorBox = observer(function ErrorBox({ login }: { login: V2LoginState }) {
  return (
    <div className={styles.error}>
      <FormError text={login.errorText} testId="v2-login-galti" />
    </div>
  )
})

export const Countdown = observer(function Countdown({ login, testId }: { login: V2LoginState; testId: string }) {
  const t = useTexts(commonTexts)
  const { secondsLeft, countdown } = login
  // Has to come after the hook, which must run on every render. The line still shows at 1 and is
  // gone at 0.
  if (secondsLeft < 1) return null
  return (
    <p className={styles.countdown} data-testid={testId}>
      {countdown.isPause ? t.requestsPaused(secondsLeft) : t.resendIn(secondsLeft)}
    </p>
  )
})
