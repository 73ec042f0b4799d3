import type { App } from '#core/App.ts'
import { safeMediaFileName } from '#core/files/safeMediaFileName.ts'
import { attachedFileName, mediaMimeType } from '#data/chat/attachedFile.ts'
import type { ChatAttachment } from '#data/chat/ChatAttachment.ts'
import { loadFileToShare } from '#kit/photos/loadFileToShare.ts'
import { photoTexts } from '#kit/photos/texts/index.ts'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'

/** The share sheet of a phone leads to its files, too. That of a computer knows other apps alone. */
const isComputer = () => matchMedia('(hover: hover) and (pointer: fine)').matches

/** Hands a file to the phone, which saves it or opens it in its own reader. `loaded`: whoever shows it has it already. */
export const shareMediaFile = (app: App, attachment: ChatAttachment, loaded?: Blob): Promise<void> =>
  handOn(app, attachment, loaded, async (file, title) => {
    const { share } = app.platform
    return (await (isComputer() ? share.download(file) : share.share({ file, title }))) !== 'failed'
  })

/** Where the browser can't print, the phone's other apps can. */
export const printMediaFile = (app: App, attachment: ChatAttachment, loaded?: Blob): Promise<void> =>
  handOn(
    app,
    attachment,
    loaded,
    async (file, title) =>
      (await app.platform.print(file)) || (await app.platform.share.share({ file, title })) !== 'failed',
  )

async function handOn(
  app: App,
  attachment: ChatAttachment,
  loaded: Blob | undefined,
  act: (file: File, title: string) => Promise<boolean>,
) {
  const isSameSession = app.session.sameAsNow()
  try {
    const type = mediaMimeType(attachment)
    const title = attachedFileName(attachment)
    const bytes = loaded ?? (await loadFileToShare(app, attachment.url))
    if (!isSameSession()) return
    if (await act(new File([bytes], safeMediaFileName(title, type), { type }), title)) return
  } catch {}
  if (isSameSession()) snack(app.get(Bhasha).of(photoTexts).fileNotLoaded, { tone: 'error' })
}
