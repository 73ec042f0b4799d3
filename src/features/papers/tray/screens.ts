import type { App } from '#core/App.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import type { TrayPanna } from '#data/papers/precheck/TrayPanna.ts'
import { definePiece } from '#kit/stack/definePiece.tsx'
import { defineScreen } from '#kit/stack/defineScreen.ts'
import type { TrayInput } from './TrayInput.ts'

export type { TrayInput }

/**
 * Collects photographed pages for a group. It answers what is to be sent; `sendTrayPages` does it. After the page has
 * died, `KeptTrays.left` knows with which photos to open it again.
 */
export const trayScreen = defineScreen<TrayInput, readonly TrayPanna[]>(() => import(`./V2TrayScreen.tsx`))

/** Under a message of which `isPurchaseSourceReview` is true. */
export const PurchaseSourceReviewStatus = definePiece<{ message: ChatMessage }>(
  () => import(`./PurchaseSourceReviewStatus.tsx`),
)

/** While the feature "guided_camera3" is on. undefined: the user has changed his mind. */
export const captureOneWithGuidedCamera = async (app: App, title: string): Promise<Blob | undefined> =>
  (await import(`./guidedPages.ts`)).captureOneWithGuidedCamera(app, title)
