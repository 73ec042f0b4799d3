/*
 * Adds the call buttons to a group's header, and just for direct chats whose other person is
 * known.
 */
import type { JoinGroup } from '#features/chat/chat/screens.ts'
import { ChatCallButtons } from './doors.ts'

export default ((open) => ({
  button: {
    at: -2,
    draw: () => {
      const { group, peer } = open
      return group.kind === 'dm' && peer && <ChatCallButtons calleeId={peer.userId} name={open.title} />
    },
  },
})) satisfies JoinGroup
