interface Sender {
  readonly id: string
  readonly clientMsgId: string
}
interface Attached {
  readonly mediaId: string
  readonly url: string
}

const same = (one: string, other: string) => one !== '' && one === other

/** Where a tapped photo lies among all photos of a chat: −1 when it isn't there. */
export function galleryIndex(
  photos: readonly { readonly message: Sender; readonly attachment: Attached }[],
  tapped: { readonly message: Sender; readonly attachment: Attached },
): number {
  return photos.findIndex(
    ({ message, attachment }) =>
      (same(message.id, tapped.message.id) || same(message.clientMsgId, tapped.message.clientMsgId)) &&
      (same(attachment.mediaId, tapped.attachment.mediaId) || same(attachment.url, tapped.attachment.url)),
  )
}
