import { definePiece } from '#kit/stack/definePiece.tsx'
import { defineScreen } from '#kit/stack/defineScreen.ts'
import { open } from '#kit/stack/open.tsx'
import { pageStack } from '#kit/stack/PageStack.ts'
import type { CallChoice } from './CallChoice.ts'

export interface CallScreenInput {
  /** Whom to call, unless somebody is on the line already. */
  readonly calleeId?: string | undefined
  readonly peerName: string
  readonly video?: boolean
  /** He has called us: nothing is to be started. */
  readonly incoming?: boolean
}

const callScreen = defineScreen<CallScreenInput>(() => import(`./V2CallScreen.tsx`))

/** Covers whatever is open until the call is taken, refused or over. */
export const incomingCallScreen = defineScreen<{ callId: string; name: string; peerId: string }, 'accept' | 'decline'>(
  () => import(`./IncomingCallScreen.tsx`),
  { dismissable: false },
)

/** Answers who is to be called, and how. */
export const callPicker = defineScreen<object, CallChoice>(() => import(`./V2CallPicker.tsx`), {
  as: 'sheet',
  heights: [0.85],
  padding: '0',
})

/** In the header of a direct chat. */
export const ChatCallButtons = definePiece<{ calleeId: string; name: string }>(() => import(`./ChatCallButtons.tsx`))

/** Ends when the call's screen has closed. */
export const v2OpenCall = (calleeId: string, name: string, video = false): Promise<void> =>
  showCall({ calleeId, peerName: name, video })

/** The screen of the call: the one that is open already, freed of what lies over it, or a new one. */
export async function showCall(input: CallScreenInput): Promise<void> {
  const isCall = ({ layer }: (typeof pageStack.open)[number]) => (layer.door as unknown) === callScreen
  const at = pageStack.open.findIndex(isCall)
  const above = pageStack.open[at + 1]
  if (at < 0) await open(callScreen, input)
  else if (above) pageStack.close(above)
}
