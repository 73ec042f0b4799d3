import { definePiece } from '#kit/stack/definePiece.tsx'

interface Props {
  /** Say so, too, when nothing waits. */
  readonly showWhenEmpty?: boolean
}

/** A strip that says how many requests wait for the network. */
export const OfflineQueueIndicator = definePiece<Props>(() => import(`./OfflineQueueIndicator.tsx`))
