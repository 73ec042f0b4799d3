/*
 * Takes a phone number over from the person who has it for a new user, in two steps of one dialog.
 * First `send` has a code sent to that number and keeps the session that comes back; then `verify`
 * hands the typed code and the session's id to the form's own `save`, which sends the new user
 * once more with both. The dialog saves nothing itself: it reads the outcome from `form.saving`,
 * the same object the form below shows. Closing with true tells the caller that the user is saved;
 * closing with nothing covers both a cancel and an unknown outcome.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { DialogFrame } from '#classic/kit/forms/DialogFrame.tsx'
import type { App } from '#core/App.ts'
import { Action, Refusal } from '#core/async/Action.ts'
import { ApiException } from '#core/server/ApiException.ts'
import { phoneCodeTexts } from '#data/people/phone-code/texts/index.ts'
import { memberErrorText } from '#data/people/team/memberErrorText.ts'
import type { PhoneConflictException } from '#data/people/team/PhoneConflictException.ts'
import { UserManagementService } from '#data/people/team/UserManagementService.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { SureFields } from '#kit/forms/SureForm.tsx'
import { useWork } from '#kit/forms/useWork.ts'
import { ChatIcon, CheckIcon, LockIcon, WarningIcon } from '#kit/icons.ts'
import { FormError } from '#kit/layout/FormError.tsx'
import { pageStack } from '#kit/stack/PageStack.ts'
import { useBusy } from '#kit/stack/useLayer.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { roleLabel } from '#l10n/roles/roleLabel.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { peopleTexts } from '../texts/index.ts'
import type { UserFormState } from './UserFormState.ts'
import styles from './users.module.css'

/**
 * Both the limit of the field and what `verify` asks for: with five digits the hint appears and
 * nothing is sent.
 */
const CODE_LENGTH = 6

/** Offers to take the number over for the new user. Answers true when he has it. */
export const transferPhone = (
  app: App,
  form: UserFormState,
  conflict: PhoneConflictException,
): Promise<true | undefined> =>
  pageStack.push<true>({
    as: 'dialog',
    shape: { label: app.get(Bhasha).of(peopleTexts).phoneTaken, look: 'older', dismissable: 'back' },
    // What `close` is given becomes the answer of the promise, so the caller gets undefined where
    // the dialog ends without a transfer.
    content: (close) => <PhoneTransfer form={form} conflict={conflict} onClose={close} />,
  })

interface Props {
  form: UserFormState
  conflict: PhoneConflictException
  /**
   * Called with true after a finished save, and with nothing otherwise.
   */
  onClose: (isDone?: true) => void
}

const PhoneTransfer = observer(function PhoneTransfer({ form, conflict, onClose }: Props) {
  const t = useTexts(peopleTexts)
  const common = useTexts(commonTexts)
  const app = useApp()
  const { phone, existingName, existingRole, existingTenant } = conflict
  // Made in the initialiser, so that one Action lives as long as the dialog; a new one at every
  // draw would lose `busy` and `error`.
  const [sending] = useState(() => new Action(app))
  // Missing until a code has gone out. That alone decides which of the two steps is drawn.
  const [session, setSession] = useState<{ readonly id: string }>()
  const [otp, type] = useState('')
  const [wrong, setWrong] = useState('')
  const work = useWork(() => ({ otp }))
  const { saving } = form
  useBusy(saving.state === 'saving')
  const send = async () => {
    const sent = await sending.run(async () => {
      try {
        // Wrapped in an object, so that the second step comes even where the answer names no id.
        return { id: (await app.get(UserManagementService).sendTransferOtp(phone)) ?? '' }
      } catch (error) {
        // What isn't an answer of the server goes on to the Action; here there would be no
        // `answer` to make a text from.
        if (!(error instanceof ApiException)) throw error
        // Without the field for a code, which would never come.
        const { answer } = error
        const bhasha = app.get(Bhasha)
        const { codeNotSent } = bhasha.of(phoneCodeTexts)
        return new Refusal(answer.isBackendSmsOff ? t.smsOff : failureText(bhasha, answer, codeNotSent))
      }
    })
    // Without a sent code the session stays missing, and the first step stays with its button and
    // the error.
    if (sent) setSession(sent)
  }
  const verify = async () => {
    const isWhole = otp.length === CODE_LENGTH
    // Also clears what the last try left, before the next one starts.
    setWrong(isWhole ? '' : t.enterOtp)
    if (!session || !isWhole) return
    if (await form.save({ transferOtp: otp, transferSessionId: session.id })) return onClose(true)
    // The form below says what is known of him, and has the ways out.
    if (saving.state === 'unknown') return onClose()
    // Read after the save has ended, so it is the refusal of this try. 409 is what
    // `UserFormState.send` makes of a phone conflict: the number still counts as somebody else's
    // in spite of the code.
    const { refusal } = saving
    if (refusal?.statusCode === 409) setWrong(t.transferFailed)
    else if (refusal) setWrong(memberErrorText(app.get(Bhasha), refusal))
  }
  // While `saving` is locked the cancel button has no tap, since what was sent may still be under
  // way or undecided.
  return (
    <DialogFrame
      title={
        <span className={styles.heading}>
          <WarningIcon width={24} color="var(--orange)" />
          {t.phoneTaken}
        </span>
      }
    >
      <div className={styles.box} data-testid="transfer-holder">
        <p>{t.registeredTo}</p>
        {existingName && <b>{existingName}</b>}
        {existingRole && <p>{t.holderRole(roleLabel(app.get(Bhasha), existingRole))}</p>}
        {existingTenant && <p>{t.holderFirm(existingTenant)}</p>}
      </div>
      {session ? (
        <>
          <p>{t.otpSentTo(phone)}</p>
          <SureFields of={saving} work={work}>
            <CustomTextField
              label={t.enterOtp}
              icon={<LockIcon width={20} />}
              keyboard="numeric"
              filter="digits"
              maxLength={CODE_LENGTH}
              autoComplete="one-time-code"
              autoFocus
              value={otp}
              testId="transfer-code"
              onChange={(typed) => {
                type(typed)
                // The error was about the former code, so the first change to it takes the text
                // away.
                setWrong('')
              }}
            />
          </SureFields>
          <FormError text={wrong} testId="transfer-error" />
          <CustomButton
            icon={<CheckIcon />}
            label={t.verifyAndTransfer}
            busy={saving.state === 'saving'}
            testId="transfer-verify"
            onTap={verify}
          />
        </>
      ) : (
        <>
          <p>{t.transferExplained}</p>
          <FormError text={sending.error} testId="transfer-error" />
          <CustomButton
            accent="var(--orange-deep)"
            icon={<ChatIcon />}
            label={t.sendOtp}
            busy={sending.busy}
            testId="transfer-send"
            onTap={send}
          />
        </>
      )}
      <CustomButton
        kind="outlined"
        label={common.cancel}
        testId="transfer-cancel"
        onTap={saving.locked ? undefined : () => onClose()}
      />
    </DialogFrame>
  )
})
