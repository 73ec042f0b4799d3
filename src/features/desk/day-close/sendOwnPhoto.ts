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
 * Opens the camera over the chat, and ends once the server has a photo of his, by whichever way he has sent it. false: he
 * has left it.
 */
export async function sendOwnPhoto(group: OpenGroup, { userId, isOnTop, signal }: Surroundings): Promise<boolean> {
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
  void group.answerWithPhotos()
  const isOver = () => !group.isCurrent || signal.aborted
  await when(() => isOver() || (isOnTop() && isSent()), { signal }).catch(() => {})
  return !isOver()
}
