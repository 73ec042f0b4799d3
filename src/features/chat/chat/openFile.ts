import type { App } from '#core/App.ts'
import { isPdf } from '#core/files/isPdf.ts'
import { mediaMimeType } from '#data/chat/chat/attachedFile.ts'
import type { ChatAttachment } from '#data/chat/chat/ChatAttachment.ts'
import { chatPdfScreen } from '#features/papers/pdf/screens.ts'
import { shareMediaFile } from '#kit/chat/cards/shareMediaFile.ts'
import { open } from '#kit/stack/open.tsx'

/** PDFs are read here; for a sheet of figures or a film the phone has other apps. */
export const openFile = (app: App, attachment: ChatAttachment): Promise<void> =>
  isPdf({ name: attachment.name, mime: mediaMimeType(attachment) })
    ? open(chatPdfScreen, { attachment })
    : shareMediaFile(app, attachment)
