/*
 * Draws the button that opens the night's money form for the given scope. The caller's
 * stillCurrent decides whether it can be tapped, and goes along into the form.
 */
import { observer } from 'mobx-react-lite'
import type { NightScope } from '#data/day-close/night/NightScope.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { BanknotesIcon } from '#kit/icons.ts'
import { open } from '#kit/stack/open.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import type { ClosedGroup } from '../doors.ts'
import { nightReview } from '../night/doors.ts'
import { nightTexts } from '../night/texts/index.ts'

interface Props extends Pick<ClosedGroup, 'stillCurrent' | 'messages' | 'openMessage'> {
  scope: NightScope
}

/** What proves the money of a day: the night's form. */
export const CorrectionCloseEvidence = observer(function CorrectionCloseEvidence({ scope, stillCurrent }: Props) {
  const { title } = useTexts(nightTexts)
  // The form gets the same function twice, as the check that the day is still current and as the
  // leave to act. Nothing is done here once a receipt is recorded.
  const openForm = () => open(nightReview, { scope, stillCurrent, isEnabled: stillCurrent, onRecorded: () => {} })
  return (
    <V2Button
      outlined
      label={title}
      icon={<BanknotesIcon aria-hidden="true" />}
      testId="close-night-form"
      onTap={stillCurrent() ? openForm : undefined}
    />
  )
})
