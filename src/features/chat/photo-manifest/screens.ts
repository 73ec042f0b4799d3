import type { OpenGroup } from '#features/chat/chat/screens.ts'
import { definePiece } from '#kit/stack/definePiece.tsx'
import { defineScreen } from '#kit/stack/defineScreen.ts'

export interface ManifestInput {
  readonly groupId: string
  readonly title: string
  /** The group's newest message, as far as is known; 0 when it isn't. */
  readonly throughSeq: number
}

/** The papers of a group that the server has seen, and what has become of each. */
export const photoManifestScreen = defineScreen<ManifestInput>(() => import(`./PhotoManifestScreen.tsx`))

/** For the header of a group; only a shop's group has such papers. */
export const PhotoManifestChatAction = definePiece<{ open: OpenGroup }>(() => import(`./PhotoManifestChatAction.tsx`))
