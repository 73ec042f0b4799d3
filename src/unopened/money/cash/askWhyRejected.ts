import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { askReason } from '#kit/stack/askReason.tsx'

/** Of a deposit or a hand-over. Without a reason it closes, says so, and nothing is rejected. */
export async function askWhyRejected(title: string): Promise<string | undefined> {
  const reason = await askReason({
    title,
    label: 'Reason for rejection',
    hint: 'Explain why this is being rejected...',
    yes: 'Reject',
    no: 'Cancel',
    danger: true,
    fieldTestId: 'reject-reason',
    yesTestId: 'reject-yes',
  })
  if (reason === '') SnackbarHelper.showError('Please provide a reason for rejection')
  return reason || undefined
}
