import { defineScreen } from '#kit/stack/defineScreen.ts'

/** What goes, in this order, and the words with it. Photos and PDFs lie on the phone already. */
export interface ChatMediaPick {
  readonly paths: readonly string[]
  readonly caption: string
}

export interface PreviewInput {
  readonly paths: readonly string[]
  readonly initialCaption?: string
  /** More photos; without both there is no button for more. */
  readonly pickFromCamera?: () => Promise<readonly string[]>
  readonly pickFromGallery?: () => Promise<readonly string[]>
  /** One new photo in place of the one that is seen. */
  readonly retake?: () => Promise<string | undefined>
  /** The photo, drawn upon. */
  readonly annotate?: ((path: string) => Promise<string | undefined>) | undefined
  /** Hears every change, for whoever must bring the preview back after the page has died. */
  readonly onChange?: (pick: ChatMediaPick) => void
  /** Ends when all of it is safe; only then the preview closes. When it fails all stays as it is. */
  readonly onSend?: (pick: ChatMediaPick) => Promise<void>
}

/**
 * Photos and papers, looked at once more before they go. Without any: he gave them up. undefined: he was led elsewhere,
 * as by a notification, and hasn't decided.
 */
export const mediaPreview = defineScreen<PreviewInput, ChatMediaPick>(() => import(`./ChatMediaPreviewScreen.tsx`))
