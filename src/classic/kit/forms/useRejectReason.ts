import { useState } from 'react'
import { askReason } from '#kit/stack/askReason.tsx'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'

interface Asked {
  readonly title: string
  /** Of the field. */
  readonly label: string
  /** The field and "yes" add "-reason" and "-reject-yes". */
  readonly testId: string
}

/** Asks why something is rejected. The reason stands there again when he has to try once more. */
export function useRejectReason({ title, label, testId }: Asked): () => Promise<string | undefined> {
  const older = useTexts(olderTexts)
  const common = useTexts(commonTexts)
  const [typed, setTyped] = useState('')
  return async () => {
    const reason = await askReason({
      title,
      label,
      typed,
      required: true,
      yes: older.reject,
      no: common.cancel,
      danger: true,
      fieldTestId: `${testId}-reason`,
      yesTestId: `${testId}-reject-yes`,
    })
    if (reason) setTyped(reason)
    return reason
  }
}
