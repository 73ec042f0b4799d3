/*
 * Shows an icon and a text saying that the group is still to come, with no state of its own.
 */
import { BubblesIcon } from '#kit/icons.ts'
import { StateView } from '#kit/layout/StateView.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import { homeTexts } from './texts/index.ts'

/** In the place of a group's messages. */
export default function ComingGroup() {
  const t = useTexts(homeTexts)
  return <StateView look="v2" icon={<BubblesIcon width={48} height={48} />} text={t.groupIsComing} />
}
