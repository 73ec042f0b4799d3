import type { ChatAttachment } from '#data/chat/chat/ChatAttachment.ts'
import { definePiece } from '#kit/stack/definePiece.tsx'
import { defineScreen } from '#kit/stack/defineScreen.ts'

export interface PdfOnPhone {
  readonly file: File
  readonly title: string
  /** Where it is known before the file is read. */
  readonly pageCountHint?: number
}

export interface InlinePdf {
  /** Another key is another file. */
  readonly sourceKey: string
  readonly title: string
  readonly loadBytes: () => Promise<Blob>
  readonly onClose: () => void
  readonly onDownload?: () => Promise<void>
  readonly onPrint?: () => Promise<void>
}

export const pdfScreen = defineScreen<PdfOnPhone>(() => import(`./ChatPdfViewerScreen.tsx`))

/** The same for a file of a chat, which is fetched first. */
export const chatPdfScreen = defineScreen<{ attachment: ChatAttachment }>(() => import(`./ChatPdfScreen.tsx`))

/** Inside another screen. It fills its place. */
export const InlinePdfViewer = definePiece<InlinePdf>(() => import(`./ChatInlinePdfViewer.tsx`))
