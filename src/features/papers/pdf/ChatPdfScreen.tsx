import { useRef } from 'react'
import { loadMediaBytes } from '#core/photos/ReviewPhotoLoader.ts'
import { attachedFileName } from '#data/chat/chat/attachedFile.ts'
import type { ChatAttachment } from '#data/chat/chat/ChatAttachment.ts'
import { printMediaFile, shareMediaFile } from '#kit/chat/cards/shareMediaFile.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useApp } from '#l10n/useApp.ts'
import ChatInlinePdfViewer from './ChatInlinePdfViewer.tsx'

/** A PDF of a chat, with what can be done with it. */
export default function ChatPdfScreen({ attachment, close }: ScreenProps<{ attachment: ChatAttachment }>) {
  const app = useApp()
  // What stands on the screen can be printed and saved when the network has gone.
  const shown = useRef<Blob>(undefined)
  const load = async () => {
    shown.current = await loadMediaBytes(app, attachment.url)
    return shown.current
  }
  return (
    <ChatInlinePdfViewer
      sourceKey={attachment.mediaId || attachment.url}
      title={attachedFileName(attachment)}
      loadBytes={load}
      onClose={() => close()}
      onDownload={() => shareMediaFile(app, attachment, shown.current)}
      onPrint={() => printMediaFile(app, attachment, shown.current)}
    />
  )
}
