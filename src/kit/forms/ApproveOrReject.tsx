import { observer } from 'mobx-react-lite'
import type { SureSave } from '#core/pending/SureSave.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { Button } from '../controls/Button.tsx'
import { CheckIcon, CloseIcon } from '../icons.ts'
import styles from './SureForm.module.css'
import { SureButton, SureFields } from './SureForm.tsx'

interface Props {
  of: SureSave
  onApprove: () => unknown
  onReject: () => unknown
  refused?: (refusal: ApiResponse) => string | undefined
  /** Stands before why it has failed. */
  lead?: string
  /** "Approve" comes first, and both are as strong. */
  isEven?: boolean
  /** The buttons and the trouble add "-approve", "-reject" and "-error". */
  testId: string
}

/** The two answers of the older pages. While nobody knows whether one has arrived, there is no other. */
export const ApproveOrReject = observer(function ApproveOrReject({ of, onApprove, onReject, ...props }: Props) {
  const { refused, lead, isEven, testId } = props
  return (
    <div className={styles.answers} data-even={isEven || undefined}>
      {of.state !== 'unknown' && (
        <SureFields of={of}>
          <Button
            look="older"
            kind={isEven ? 'filled' : 'outlined'}
            danger
            minHeight={54}
            icon={<CloseIcon aria-hidden="true" />}
            label="Reject"
            testId={`${testId}-reject`}
            onTap={onReject}
          />
        </SureFields>
      )}
      <SureButton
        look="older"
        of={of}
        accent="var(--green-deep)"
        icon={<CheckIcon aria-hidden="true" />}
        label="Approve"
        refused={refused}
        lead={lead}
        testId={`${testId}-approve`}
        errorTestId={`${testId}-error`}
        onSave={onApprove}
      />
    </div>
  )
})
