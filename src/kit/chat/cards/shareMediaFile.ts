import type { App } from '#core/App.ts'
import { safeMediaFileName } from '#core/files/safeMediaFileName.ts'
import { loadMediaBytes } from '#core/photos/ReviewPhotoLoader.ts'
import { attachedFileName, mediaMimeType } from '#data/chat/attachedFile.ts'
import type { ChatAttachment } from '#data/chat/ChatAttachment.ts'
import { photoTexts } from '#kit/photos/texts/index.ts'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'

/** Hands a file to the phone, which saves it or opens it in its own reader. */
export async function shareMediaFile(app: App, attachment: ChatAttachment): Promise<void> {
  const { session } = app
  const { generation } = session
  try {
    const type = mediaMimeType(attachment)
    const title = attachedFileName(attachment)
    const bytes = await loadMediaBytes(app, attachment.url)
    if (generation !== session.generation) return
    const file = new File([bytes], safeMediaFileName(title, type), { type })
    if ((await app.platform.share.share({ file, title })) !== 'failed') return
  } catch {}
  if (generation === session.generation) snack(app.get(Bhasha).of(photoTexts).fileNotLoaded, { tone: 'error' })
}
