import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { Action, Refusal } from '#core/async/Action.ts'
import type { PhoneConflictException } from '#data/people/team/PhoneConflictException.ts'
import { SmsBandHai } from '#data/people/team/phoneChecks.ts'
import { UserManagementService } from '#data/people/team/UserManagementService.ts'
import { Button } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { SureButton, SureFields } from '#kit/forms/SureForm.tsx'
import { ChatIcon, CheckIcon, LockIcon, WarningIcon } from '#kit/icons.ts'
import { FormError } from '#kit/layout/FormError.tsx'
import { DialogFrame } from '#kit/stack/DialogFrame.tsx'
import { pageStack } from '#kit/stack/PageStack.ts'
import { useApp } from '#l10n/useApp.ts'
import type { UserFormState } from './UserFormState.ts'
import { roleWords } from './userLook.ts'
import styles from './users.module.css'

const TITLE = 'Phone Already Registered'
const CODE_LENGTH = 6
/** No phone number is told to type a code that will never come. */
const SMS_OFF = 'SMS is switched off on the server, so no OTP can be sent now'

/** Offers to take the number over for the new user. Answers true when he has it. */
export const transferPhone = (form: UserFormState, conflict: PhoneConflictException): Promise<true | undefined> =>
  pageStack.push<true>({
    as: 'dialog',
    shape: { label: TITLE, look: 'older', dismissable: 'back' },
    content: (close) => <PhoneTransfer form={form} conflict={conflict} onClose={close} />,
  })

interface Props {
  form: UserFormState
  conflict: PhoneConflictException
  onClose: (isDone?: true) => void
}

const PhoneTransfer = observer(function PhoneTransfer({ form, conflict, onClose }: Props) {
  const app = useApp()
  const { phone, existingName, existingRole, existingTenant } = conflict
  const [sending] = useState(() => new Action(app))
  const [session, setSession] = useState<{ readonly id: string }>()
  const [otp, type] = useState('')
  const [wrong, setWrong] = useState('')
  const { saving } = form
  const send = async () => {
    const sent = await sending.run(async () => {
      try {
        return { id: (await app.get(UserManagementService).sendTransferOtp(phone)) ?? '' }
      } catch (error) {
        return new Refusal(error instanceof SmsBandHai ? SMS_OFF : String(error))
      }
    })
    if (sent) setSession(sent)
  }
  const verify = async () => {
    const isWhole = otp.length === CODE_LENGTH
    setWrong(isWhole ? '' : 'Enter 6-digit OTP')
    if (!session || !isWhole) return
    if (await form.save({ transferOtp: otp, transferSessionId: session.id })) onClose(true)
  }
  return (
    <DialogFrame
      look="older"
      title={
        <span className={styles.heading}>
          <WarningIcon width={24} height={24} color="var(--orange)" aria-hidden="true" />
          {TITLE}
        </span>
      }
    >
      <div className={styles.box} data-testid="transfer-holder">
        <p>This phone is registered to:</p>
        {existingName && <b>{existingName}</b>}
        {existingRole && <p>Role: {roleWords(existingRole)}</p>}
        {existingTenant && <p>Tenant: {existingTenant}</p>}
      </div>
      {session ? (
        <>
          <p>Enter the OTP sent to {phone} to transfer this number to the new user.</p>
          <SureFields of={saving}>
            <CustomTextField
              label="Enter 6-digit OTP"
              icon={<LockIcon width={20} height={20} aria-hidden="true" />}
              keyboard="numeric"
              filter="digits"
              maxLength={CODE_LENGTH}
              autoComplete="one-time-code"
              autoFocus
              value={otp}
              testId="transfer-code"
              onChange={type}
            />
          </SureFields>
          <SureButton
            look="older"
            of={saving}
            icon={<CheckIcon aria-hidden="true" />}
            label="Verify & Transfer"
            wrong={otp.length === CODE_LENGTH ? '' : wrong}
            refused={({ statusCode }) => {
              // The refusal that has led here is no failed transfer.
              if (form.conflict === conflict) return ''
              return statusCode === 409 ? 'Transfer failed. Try again.' : undefined
            }}
            testId="transfer-verify"
            errorTestId="transfer-error"
            onSave={verify}
          />
        </>
      ) : (
        <>
          <p>
            Send an OTP to verify and transfer this phone number to your new user. The existing user will be
            deactivated.
          </p>
          <FormError text={sending.error} testId="transfer-error" />
          <Button
            look="older"
            accent="var(--orange-deep)"
            icon={<ChatIcon aria-hidden="true" />}
            label="Send OTP"
            busy={sending.busy}
            testId="transfer-send"
            onTap={send}
          />
        </>
      )}
      <Button
        look="older"
        kind="outlined"
        label="Cancel"
        testId="transfer-cancel"
        onTap={saving.locked ? undefined : () => onClose()}
      />
    </DialogFrame>
  )
})
