/*
 * Puts the photo list's action among a group's buttons, at 1.
 */
import type { JoinGroup } from '#features/chat/chat/screens.ts'
import { PhotoManifestChatAction } from './screens.ts'

export default ((open) => ({
  button: { at: 1, draw: () => <PhotoManifestChatAction open={open} /> },
})) satisfies JoinGroup
