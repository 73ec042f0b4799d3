/*
 * Lets the user type the two codes that were sent by mail and phone, and shows how long they still
 * hold. A `CodeEntry` keeps what was typed and the time, and ticks while the sheet is open. The
 * sheet closes with both codes, with the wish for new ones, or with nothing when cancelled, and
 * leaves all requests to whoever opened it.
 */
import { observer } from 'mobx-react-lite'
import { type KeyboardEvent, type ReactNode, type Ref, useEffect, useRef, useState } from 'react'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { RevertOtpResponse } from '#data/sales/sale-entry/revertCode.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CallIcon, CancelledIcon, CheckedShieldIcon, ClockIcon, MailIcon, RefreshIcon } from '#kit/icons.ts'
import { OtpCodeField } from '#kit/OtpCodeField.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { CodeEntry, sentTo } from './CodeEntry.ts'
import styles from './revert.module.css'
import { revertTexts } from './texts/index.ts'

export interface CodeSheetInput {
  readonly codes: RevertOtpResponse
  /** New ones can't be asked for earlier. */
  readonly resendFrom?: Date | undefined
}

/** The two codes, or the wish for new ones. */
export type CodeSheetEnd = { readonly email: string; readonly phone: string } | { readonly resendFrom: Date }

/** It asks the server nothing, and closes before the codes are checked. */
export default observer(function RevertCodeSheet({
  codes,
  resendFrom,
  close,
}: ScreenProps<CodeSheetInput, CodeSheetEnd>) {
  const t = useTexts(revertTexts)
  const common = useTexts(commonTexts)
  const app = useApp()
  const { haptics } = app.platform
  // Made once per mount, from the codes given then. New codes therefore need a newly opened sheet.
  const [entry] = useState(() => new CodeEntry(app, codes, resendFrom))
  useEffect(() => entry.start(), [entry])
  const sheet = useRef<HTMLDivElement>(null)
  // The focus moves with the typing: to the email code on opening, to the phone code once the
  // first is complete, and back again on Backspace.
  const [email, phone] = [useRef<HTMLInputElement>(null), useRef<HTMLInputElement>(null)]
  useEffect(() => email.current?.focus(), [email])
  const { isExpired, isComplete, resendIn } = entry
  // Addresses are read out of the server's message. One that isn't found is '', and its line is
  // left out.
  const to = sentTo(codes.message)

  // An incomplete entry is answered first, with a shake, even if the codes have expired. Complete
  // but expired codes get a message, and only complete ones that still hold close the sheet.
  const verify = () => {
    // Reads the clock anew, as the last tick may be a second old, or older after the page was
    // hidden. That is why expiry is asked of `entry` below and not taken from the value of this
    // render.
    entry.look()
    haptics[isComplete && !entry.isExpired ? 'medium' : 'heavy']()
    if (!isComplete) {
      // Six positions spread evenly over 500 ms, so 100 ms apart. The last is 0, which leaves the
      // sheet where it was.
      const steps = [0, 8, -10, 6, -4, 0].map((x) => ({ translate: `${x}px` }))
      sheet.current?.animate(steps, { duration: 500 })
    } else if (entry.isExpired) SnackbarHelper.showError(t.otpExpired, 4000)
    else close({ email: entry.email, phone: entry.phone })
  }
  // Asked at 12:00:00, it closes with 12:00:30, the earliest time for asking again after the next
  // codes. While it is too early `resend` gives undefined and the sheet stays open.
  const resend = () => {
    haptics.medium()
    const resendFrom = entry.resend()
    if (resendFrom) close({ resendFrom })
  }
  // Backspace in an empty phone field goes back to the email code. Without `preventDefault` the
  // same key press could also delete a digit there.
  const back = (event: KeyboardEvent) => {
    if (event.key === 'Backspace' && !entry.phone) {
      event.preventDefault()
      email.current?.focus()
    }
  }
  // The resend button has no tap handler while its countdown runs. The verify button only looks
  // muted when the codes are incomplete or expired: it stays tappable, so that `verify` can show
  // what is wrong.
  return (
    <div ref={sheet} className={styles.sheet} data-testid="revert-codes">
      <CheckedShieldIcon className={styles.shield} width={40} />
      <h2>{t.verifyIdentity}</h2>
      <p className={styles.soft}>{t.enterCodes}</p>
      <Expiry seconds={entry.secondsLeft} />
      <Code
        icon={<MailIcon color="var(--blue)" />}
        title={t.emailOtp}
        to={to.email}
        value={entry.email}
        disabled={isExpired}
        testId="revert-email"
        ref={email}
        onChange={entry.typeEmail}
        onCompleted={() => phone.current?.focus()}
      />
      {/* biome-ignore lint/a11y/noStaticElementInteractions: the field inside is what takes the keys */}
      <div onKeyDown={back}>
        <Code
          icon={<CallIcon color="var(--green-deep)" />}
          title={t.phoneOtp}
          to={to.phone}
          value={entry.phone}
          disabled={isExpired}
          testId="revert-phone"
          ref={phone}
          onChange={entry.typePhone}
          onCompleted={() => phone.current?.blur()}
        />
      </div>
      {isExpired ? (
        <CustomButton
          accent="var(--amber-deep)"
          icon={<RefreshIcon />}
          label={resendIn > 0 ? t.resendInSeconds(resendIn) : t.resendCodes}
          testId="revert-resend"
          onTap={resendIn > 0 ? undefined : resend}
        />
      ) : (
        <p className={styles.again}>
          {t.codeMissing}{' '}
          <CustomButton
            kind="text"
            fontSize={15}
            label={resendIn > 0 ? t.resendInSeconds(resendIn) : t.resend}
            testId="revert-resend"
            onTap={resendIn > 0 ? undefined : resend}
          />
        </p>
      )}
      <div className={styles.answers}>
        <CustomButton kind="outlined" haptic="light" label={common.cancel} testId="revert-cancel" onTap={close} />
        <CustomButton
          {...(!(isComplete && !isExpired) && { accent: 'var(--ink-soft)' })}
          icon={<CheckedShieldIcon />}
          label={t.verifyAndRevert}
          testId="revert-verify"
          onTap={verify}
        />
      </div>
    </div>
  )
})

const two = (n: number) => String(n).padStart(2, '0')

/**
 * 125 seconds are written as 02:05. From 60 seconds down the line is marked 'little', and at 0
 * 'none', with another icon and text.
 */
const Expiry = ({ seconds }: { seconds: number }) => {
  const t = useTexts(revertTexts)
  return (
    <p className={styles.expiry} data-left={seconds === 0 ? 'none' : seconds <= 60 ? 'little' : undefined}>
      {seconds > 0 ? <ClockIcon width={18} /> : <CancelledIcon width={18} />}
      {seconds > 0 ? t.expiresIn(`${two(Math.floor(seconds / 60))}:${two(seconds % 60)}`) : t.codeExpired}
    </p>
  )
}

interface CodeProps {
  icon: ReactNode
  title: string
  to: string
  value: string
  disabled: boolean
  testId: string
  ref: Ref<HTMLInputElement>
  onChange: (code: string) => void
  onCompleted: () => void
}

/**
 * The rest of the props, the ref among them, goes to the field unchanged, so the focus calls above
 * reach the input itself.
 */
const Code = ({ icon, title, to, ...field }: CodeProps) => (
  <section className={styles.code}>
    <h3>
      {icon}
      {title}
    </h3>
    {to && <p className={styles.soft}>{to}</p>}
    <OtpCodeField label={title} {...field} />
  </section>
)
