import type { App } from '#core/App.ts'
import { attachedFileName, mediaMimeType } from '#data/chat/chat/attachedFile.ts'
import type { ChatAttachment } from '#data/chat/chat/ChatAttachment.ts'
import { handOnFile } from '#kit/photos/handOnFile.ts'

/** The share sheet of a phone leads to its files, too. That of a computer knows other apps alone. */
const isComputer = () => matchMedia('(hover: hover) and (pointer: fine)').matches

/** Hands a file to the phone, which saves it or opens it in its own reader. `loaded`: whoever shows it has it already. */
export function shareMediaFile(app: App, attachment: ChatAttachment, loaded?: Blob): Promise<void> {
  const { share } = app.platform
  const title = attachedFileName(attachment)
  const give = (file: File) => (isComputer() ? share.download(file) : share.share({ file, title }))
  return handOnFile(app, fileOf(attachment, loaded), give)
}

/** Where the browser can't print, the phone's other apps can. */
export function printMediaFile(app: App, attachment: ChatAttachment, loaded?: Blob): Promise<void> {
  const { print, share } = app.platform
  const title = attachedFileName(attachment)
  const give = async (file: File) => ((await print(file)) ? 'done' : share.share({ file, title }))
  return handOnFile(app, fileOf(attachment, loaded), give)
}

const fileOf = (attachment: ChatAttachment, loaded: Blob | undefined) => ({
  url: attachment.url,
  name: attachedFileName(attachment),
  type: mediaMimeType(attachment),
  loaded,
})
