/*
 * Shows the title of the group in context, and follows it when the group is renamed.
 */
import { observer } from 'mobx-react-lite'
import { V2Header } from '#kit/layout/TopBar.tsx'
import { useGroup } from './useGroup.ts'

export const GroupHeader = observer(function GroupHeader({ onBack }: { onBack: (() => void) | undefined }) {
  return <V2Header title={useGroup().title} onBack={onBack} />
})
