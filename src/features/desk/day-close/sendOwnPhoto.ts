import { when } from 'mobx'
import { isLive } from '#data/desk/corrections/dayTarget.ts'
import type { OpenGroup } from '#features/chat/chat/screens.ts'

interface Surroundings {
  readonly userId: string
  /** Whether nothing lies over the chat. */
  readonly isOnTop: () => boolean
  /** Nobody waits for the photo any more. */
  readonly signal: AbortSignal
}

/**
 * Opens the camera over the chat, and ends once the server has a photo of his. false: he has left the camera or the chat
 * without one.
 */
export function sendOwnPhoto(group: OpenGroup, { userId, isOnTop, signal }: Surroundings): Promise<boolean> {
  // Older ones may come when he scrolls up.
  const newest = Math.max(0, ...group.messages.map(({ seq }) => seq))
  const isSent = () =>
    group.messages.some(
      (message) =>
        message.seq > newest &&
        message.senderId === userId &&
        isLive(message) &&
        message.attachments.some(({ kind }) => kind === 'image'),
    )
  const isOver = () => !group.isCurrent || signal.aborted
  const sent = when(() => isOver() || (isOnTop() && isSent()), { signal }).then(
    () => !isOver(),
    () => false,
  )
  const isOnItsWay = () => group.messages.some(({ localMediaPaths }) => localMediaPaths.length > 0)
  // Else the next page of the register that he sends, hours later, would take him away from the chat.
  const hasLeft = group.answerWithPhotos().then(() => (isSent() || isOnItsWay() ? sent : false))
  return Promise.race([sent, hasLeft])
}
