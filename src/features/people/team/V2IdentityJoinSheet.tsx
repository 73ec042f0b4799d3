/*
 * Lets the holder of a number that already has an account agree to join a team and prove the
 * number by an SMS code. The parts of the sheet share one `IdentityJoinState`, and its flags
 * decide what is drawn and what the single main button does. The sheet doesn't talk to the server
 * itself: it calls `send` and `verify` on the state and watches `hasJoined`, which closes it with
 * `true` for the opener that waits.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { phoneCodeTexts } from '#data/people/phone-code/texts/index.ts'
import { teamTexts } from '#data/people/team/texts/index.ts'
import { Button, V2Button } from '#kit/controls/Button.tsx'
import { CheckRow } from '#kit/controls/CheckRow.tsx'
import { V2Field } from '#kit/controls/Field.tsx'
import { FormError } from '#kit/layout/FormError.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useBusy } from '#kit/stack/useLayer.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { JoinInput } from './doors.ts'
import { IdentityJoinState } from './IdentityJoinState.ts'
import styles from './V2IdentityJoinSheet.module.css'

type Props = ScreenProps<JoinInput, true>

const IdentityJoin = observer(function IdentityJoin({ close, ...input }: Props) {
  const app = useApp()
  const t = useTexts(teamTexts)
  // Built on the first render only, so the state works with the request as it was at opening;
  // later props don't reach it.
  const [state] = useState(() => new IdentityJoinState(app, input))
  // The effect does nothing on mount. It only returns a cleanup, so the state is closed however
  // the sheet goes away.
  useEffect(() => () => state.close(), [state])
  const { hasConsent, makeDefault, isCodeSent, hasJoined } = state
  const { busy, error } = state.step
  useBusy(busy)
  useEffect(() => {
    if (hasJoined) close(true)
  }, [hasJoined, close])

  // The main button sends until a code is out and verifies after that. While `mayGoOn` is false it
  // gets no handler.
  return (
    <div className={styles.sheet} data-look="v2">
      <SheetHead title={t.verifyAndAddStaff} busy={busy} onClose={close} />
      <p>
        <b>{input.summary}</b>
        <br />
        {input.request.phone}
      </p>
      <p className={styles.note}>{t.hasAccountAlready}</p>
      <div>
        <CheckRow checked={hasConsent} disabled={busy} testId="join-consent" onChange={state.setConsent}>
          {t.holderAgrees}
        </CheckRow>
        <CheckRow checked={makeDefault} disabled={busy} testId="join-default" onChange={state.setMakeDefault}>
          {t.openOnNextSignIn}
        </CheckRow>
      </div>
      {isCodeSent && <JoinCode state={state} />}
      <Pause state={state} />
      <FormError text={error} />
      <V2Button
        label={isCodeSent ? t.verifyAndAdd : t.sendOtp}
        minHeight={54}
        busy={busy}
        testId="join-primary"
        onTap={state.mayGoOn ? (isCodeSent ? state.verify : state.send) : undefined}
      />
    </div>
  )
})

export default IdentityJoin

/**
 * The label and the tap follow different rules: with 20 seconds left and no pause the label counts
 * down, during a pause it reads as usual, and in both cases `maySend` alone decides whether a tap
 * sends.
 */
const JoinCode = observer(function JoinCode({ state }: { state: IdentityJoinState }) {
  const { sendAgain, resendIn } = useTexts(commonTexts)
  const { secondsLeft, isPause } = state.countdown
  return (
    <div>
      <V2Field
        label={useTexts(phoneCodeTexts).codeBySms}
        value={state.code}
        disabled={state.step.busy}
        keyboard="numeric"
        filter="digits"
        maxLength={6}
        autoComplete="one-time-code"
        autoFocus
        testId="join-code"
        onChange={state.setCode}
        onSubmit={state.verify}
      />
      <div className={styles.again}>
        <Button
          kind="text"
          look="v2"
          label={secondsLeft > 0 && !isPause ? resendIn(secondsLeft) : sendAgain}
          onTap={state.maySend ? state.send : undefined}
        />
      </div>
    </div>
  )
})

/** Codes can't be asked for without end, whoever they are for. */
const Pause = observer(function Pause({ state }: { state: IdentityJoinState }) {
  const { requestsPaused } = useTexts(commonTexts)
  const { secondsLeft, isPause } = state.countdown
  // Takes over the seconds that the resend label leaves out during a pause, so the two don't count
  // side by side. It also stands before the first code is sent.
  return isPause && secondsLeft > 0 ? <p className={styles.note}>{requestsPaused(secondsLeft)}</p> : null
})
