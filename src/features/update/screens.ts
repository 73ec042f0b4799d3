import { definePiece } from '#kit/stack/definePiece.tsx'

/** Stands above the list of chats; it takes no room while there is nothing to say. */
export const UpdateBanner = definePiece(() => import(`./UpdateBanner.tsx`))
