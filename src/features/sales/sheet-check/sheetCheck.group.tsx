import type { JoinGroup } from '#features/chat/chat/screens.ts'
import { SheetRows } from './screens.ts'

/** In each sheet's card: what must be looked at, and its approval. */
export default (() => ({ SheetRows })) satisfies JoinGroup
