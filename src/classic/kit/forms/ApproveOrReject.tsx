import { observer } from 'mobx-react-lite'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import type { SureSave } from '#core/pending/SureSave.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import styles from '#kit/forms/SureForm.module.css'
import { SureFields } from '#kit/forms/SureForm.tsx'
import { CheckIcon, CloseIcon } from '#kit/icons.ts'
import { useIsStill } from '#kit/touch/StillRows.tsx'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'

interface Props {
  of: SureSave
  onApprove: () => unknown
  onReject: () => unknown
  failed?: string
  refused?: (refusal: ApiResponse) => string | undefined
  /** Stands before why it has failed. */
  lead?: string
  /** "Approve" comes first, and both are as strong. */
  isEven?: boolean
  /** Other words, for answers that are neither good nor bad. */
  words?: { readonly approve: string; readonly reject: string }
  /** The buttons and the trouble add "-approve", "-reject" and "-error". */
  testId: string
}

/**
 * The two answers of the older pages. While nobody knows whether one has arrived, there is no other. A list of them stands
 * in `StillRows`.
 */
export const ApproveOrReject = observer(function ApproveOrReject({ of, onApprove, onReject, ...props }: Props) {
  const { failed, refused, lead, isEven, words, testId } = props
  const t = useTexts(olderTexts)
  const isStill = useIsStill()
  return (
    <div className={styles.answers} data-even={isEven || undefined} data-calm={words && ''}>
      {of.state !== 'unknown' && (
        <SureFields of={of} work="none">
          <CustomButton
            kind={isEven ? 'filled' : 'outlined'}
            danger={!words}
            minHeight={54}
            icon={!words && <CloseIcon />}
            label={words?.reject ?? t.reject}
            testId={`${testId}-reject`}
            onTap={isStill ? onReject : undefined}
          />
        </SureFields>
      )}
      <SureButton
        of={of}
        accent={words ? undefined : 'var(--green-deep)'}
        icon={!words && <CheckIcon />}
        label={words?.approve ?? t.approve}
        failed={failed}
        refused={refused}
        lead={lead}
        testId={`${testId}-approve`}
        errorTestId={`${testId}-error`}
        onSave={isStill ? onApprove : undefined}
      />
    </div>
  )
})
