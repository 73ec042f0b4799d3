/*
 * Adds a button to a group, drawn only while `closeTarget` is set.
 */
import type { JoinGroup } from '#features/chat/chat/screens.ts'
import { GuardedClose } from './screens.ts'

export default ((open) => ({
  button: { at: 2, draw: () => open.closeTarget && <GuardedClose group={open} /> },
})) satisfies JoinGroup
