import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { CallService } from '#data/chat/calls/CallService.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useApp } from '#l10n/useApp.ts'
import type { CallScreenInput } from './doors.ts'
import V2CallScreen from './V2CallScreen.tsx'

/** A call at its own address. After a reload there is neither a call nor anybody to call, and it leads home. */
export default observer(function CallAddress(props: ScreenProps<CallScreenInput>) {
  const calls = useApp().get(CallService)
  const { calleeId, close } = props
  const [isCall] = useState(() => Boolean(calleeId) || calls.session.phase !== 'idle')
  // biome-ignore lint/correctness/useExhaustiveDependencies: once
  useEffect(() => {
    if (!isCall) return close()
    const here = location.pathname
    // Only the user goes back in the browser's history; notifications lead on.
    const leave = () => location.pathname !== here && calls.hangUp()
    addEventListener('popstate', leave)
    return () => removeEventListener('popstate', leave)
  }, [])
  return isCall && <V2CallScreen {...props} />
})
