import type { OpenGroup } from '#features/chat/chat/screens.ts'
import { definePiece } from '#kit/stack/definePiece.tsx'

export { nightReview } from './night/doors.ts'

/** For the header of a group whose day can be closed. */
export const GuardedClose = definePiece<{ group: OpenGroup }>(() => import(`./GuardedClose.tsx`))
