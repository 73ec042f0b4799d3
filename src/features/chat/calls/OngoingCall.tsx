import { observer } from 'mobx-react-lite'
import { Talk } from '#data/chat/calls/Talk.ts'
import { definePiece } from '#kit/stack/definePiece.tsx'
import { useApp } from '#l10n/useApp.ts'

const OngoingCallBanner = definePiece(() => import(`./OngoingCallBanner.tsx`))

/** Above all pages: the strip of a call that runs while its own screen isn't seen. */
export const OngoingCall = observer(function OngoingCall() {
  return useApp().get(Talk).isOn ? <OngoingCallBanner /> : null
})
