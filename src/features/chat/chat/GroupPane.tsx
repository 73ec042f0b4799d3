import { useEffect, useState } from 'react'
import { GroupView } from './GroupView.tsx'
import type { OpenedGroup } from './screens.ts'

/** A group beside the list of chats: the list leads elsewhere, so there is no way back. */
export default function GroupPane(opened: OpenedGroup) {
  const [visit, setVisit] = useState(0)
  // Below another place the home is only hidden, and the group ends: whoever comes back needs it anew.
  useEffect(() => () => setVisit((before) => before + 1), [])
  const again = { ...opened, initialRecord: undefined, shared: undefined }
  return <GroupView key={visit} opened={visit > 0 ? again : opened} />
}
