/** Makes photos small enough for the chat. */
export interface PhotoPreparation {
  /** undefined for what is no photo. */
  forChat(photo: Blob): Promise<Blob | undefined>
  /** Keeps a page legible. */
  forPaper(photo: Blob): Promise<Blob>
  within(photo: Blob, bytes: number): Promise<Blob | undefined>
}

/** Without a preparation photos go as they are. */
export class ChatPhotos {
  preparation: PhotoPreparation | undefined
}
