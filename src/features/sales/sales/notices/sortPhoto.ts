/*
 * Carries out the choice made under a photo's notice: a bill opens the photo and then a hint, a
 * register page is loaded and handed to the group's upload. The group may be left during each
 * wait, so isCurrent is asked again before anything is shown or sent.
 */
import type { App } from '#core/App.ts'
import { idLike } from '#core/ids/uuid.ts'
import { ReviewPhotoLoader } from '#core/photos/ReviewPhotoLoader.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { mediaPath } from '#data/chat/chat/mediaCalls.ts'
import { objectOrEmpty } from '#data/chat/chat/notices/NoticeWords.ts'
import type { OpenGroup } from '#features/chat/chat/screens.ts'
import { openPhotos, photoKinds } from '#kit/photos/openPhotos.ts'
import { photoTexts } from '#kit/photos/texts/index.ts'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'

/** A photo that the desk took for no sale sheet is a bill or a page of the register. */
export async function sortPhoto(app: App, group: OpenGroup, message: ChatMessage, action: string): Promise<void> {
  const { media_id: mediaId, page_set: pages } = objectOrEmpty(message.metadata.params)
  // The id comes from a message, and becomes part of an address.
  if (!idLike(mediaId)) return
  const bhasha = app.get(Bhasha)
  const attachments = group.messages.flatMap((one) => one.attachments)
  // The last attachment with this id and a url wins; if there is none, the path is built from the
  // id.
  const url = attachments.findLast((one) => one.mediaId === mediaId && one.url)?.url ?? mediaPath(mediaId)
  if (action === 'bill') {
    await openPhotos({ photos: [url], ...photoKinds.single })
    if (group.isCurrent) snack(bhasha.configText('purchase.group_processing_unconfirmed'))
    return
  }
  const { registerUpload } = group
  // Any action other than register ends here without a word.
  if (action !== 'register' || !registerUpload) return
  const photo = await app
    .get(ReviewPhotoLoader)
    .load(url)
    .catch(() => undefined)
  // Asked before the check for a photo, so a failed load shows no error once the group is left.
  if (!group.isCurrent) return
  if (!photo) return snack(bhasha.of(photoTexts).photoNotLoaded, { tone: 'error' })
  // Only the two known page sets are passed on; any other value becomes undefined.
  await registerUpload([photo], pages === 'beer' || pages === 'non_beer' ? pages : undefined)
}
