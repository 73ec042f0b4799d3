/*
 * Carries one waiting message to the server and hands back the outcome, without trying again later
 * by itself: that is up to the outbox, which keeps the media ids between tries. A paper review is
 * checked first, then the missing files are uploaded in order, and the message goes last with all
 * their ids. A photo whose bytes the server already knows is attached by its hash; others are made
 * smaller before they go. The same preparation also shrinks photos on the disk while they wait.
 */
import { AppConfig } from '#core/config/AppConfig.ts'
import { InApp } from '#core/InApp.ts'
import { sha256 } from '#core/ids/sha256.ts'
import { isJsonObject } from '#core/json/JsonFields.ts'
import { RingLog } from '#core/logging/RingLog.ts'
import { CHAT_PHOTO_BYTES } from '#core/photos/ChatMedia.ts'
import { CarefulPhotos } from './CarefulPhotos.ts'
import { ChatApi, type ChatApiResult } from './ChatApi.ts'
import { type ChatAttachment, chatIsPdfPath } from './ChatAttachment.ts'
import type { ChatMessage } from './ChatMessage.ts'
import { attachPrechecked, uploadMedia } from './mediaCalls.ts'
import { sendMessage } from './messageCalls.ts'
import { type OutboxRow, PAPER_PHOTO } from './OutboxRow.ts'
import { PrecheckKept } from './PrecheckKept.ts'
import { isPaperReview, isReviewDeliveryOn, isValidPaperReview, PAPER_SOURCE } from './paperReview.ts'

const PICTURE = /\.(jpe?g|png|webp|gif|bmp|heic|heif|tiff?)$/i
/**
 * Stands in when the refusal names no limit: 200 KB, which makes 204,800 bytes.
 */
const USUAL_LIMIT_KB = 200

interface SendSteps {
  /** Ends when the phone remembers it: what the server has is never uploaded again. */
  uploaded(mediaIds: readonly string[]): Promise<void>
  sending(): void
}

/** Brings one message to the server: its files first, one after the other, then itself. */
export class ChatSender extends InApp {
  private readonly api = this.app.get(ChatApi)
  private readonly files = this.app.platform.files
  private readonly clock = this.app.platform.clock
  private readonly config = this.app.get(AppConfig)
  private readonly photos = this.app.get(CarefulPhotos)
  private readonly prechecked = this.app.get(PrecheckKept)
  private readonly log = this.app.get(RingLog)

  async send(row: OutboxRow, generation: number, steps: SendSteps): Promise<ChatApiResult<ChatMessage>> {
    let reviewed: Blob | undefined
    if (isPaperReview(row.metadata)) {
      const source = await this.reviewSource(row)
      // Answered here before any request has gone out, in the same form as a refusal by the
      // server.
      if (typeof source === 'string') return { status: 409, code: source }
      reviewed = source
    }
    const mediaIds = [...row.mediaIds]
    // Media ids stand in the order of the paths, so their number tells where to go on: with three
    // paths and one id, the last two are uploaded.
    for (const path of row.localPaths.slice(mediaIds.length)) {
      const uploaded = await this.logged(row, path, () => this.upload(row, path, generation, reviewed))
      // The ids gained so far have already been handed over, so the next try begins with this very
      // file.
      if (!uploaded.value) return { ...uploaded, value: undefined }
      mediaIds.push(uploaded.value.mediaId)
      await steps.uploaded(mediaIds)
    }
    steps.sending()
    const { clientMsgId, groupId, body, replyToId, localPaths, metadata } = row
    // The first path decides; a message without files counts as 'file'.
    const reviewKind = PICTURE.test(localPaths[0] ?? '') ? 'image' : 'file'
    const message = { clientMsgId, groupId, body, replyToId, mediaIds, metadata, reviewKind, generation } as const
    const result = await sendMessage(this.api, message, isReviewDeliveryOn(this.config))
    this.note(row, 'chat_send_end', {
      group_id: groupId,
      status: result.status,
      media: mediaIds.length,
      precheck_override: metadata.precheck_override,
      error: result.value ? undefined : (result.code ?? result.said ?? ''),
    })
    return result
  }

  /**
   * Makes photos that wait as small as they will go out: as they were picked, a few hundred fill a cheap phone. Those whose
   * very bytes the server knows stay as they are.
   */
  async shrink({ localPaths, metadata }: OutboxRow, isStillWaiting: () => boolean): Promise<void> {
    // A review is sent only if its file still has the hash named in its metadata, so a smaller
    // copy would make it unsendable.
    if (isPaperReview(metadata)) return
    for (const path of localPaths) {
      const photo = chatIsPdfPath(path) ? undefined : await this.files.read(path)
      // The size is checked before the hash, which spares hashing photos that are small enough
      // already.
      if (!photo || photo.size <= CHAT_PHOTO_BYTES || this.prechecked.isKept(await sha256(photo))) continue
      const smaller = await this.prepared(path, photo, metadata)
      // A photo of 3,000,000 bytes is replaced only by one between 300,000 and 2,400,000 bytes.
      // Whether the row still waits is asked last, because preparing takes time and the message
      // may be on its way by then.
      const share = (smaller?.size ?? 0) / photo.size
      // A phone that is short of memory draws an empty picture, which is much smaller still, and there is no other copy.
      if (smaller && share > 0.1 && share < 0.8 && isStillWaiting()) await this.files.write(path, smaller)
    }
  }

  /** As it goes out; undefined when this phone can't read it. */
  private prepared(path: string, original: Blob, metadata: OutboxRow['metadata']): Promise<Blob | undefined> {
    const isPaper = metadata[PAPER_PHOTO] === true
    return this.photos.smaller(path, (photos) => (isPaper ? photos.forPaper(original) : photos.forChat(original)))
  }

  /** The very bytes that were judged before; or why they can't be sent. */
  private async reviewSource({ metadata, localPaths }: OutboxRow): Promise<Blob | string> {
    const source = metadata[PAPER_SOURCE]
    const [path] = localPaths
    const isMeant = isJsonObject(source) && localPaths.length === 1 && source.source_id === path
    // All of this is checked before the file is read: delivery switched on, valid metadata, and
    // exactly one file, the one that the source names.
    if (!isReviewDeliveryOn(this.config) || !isValidPaperReview(metadata) || !isMeant)
      return 'paper_review_source_invalid'
    const content = await this.files.read(path!)
    // A file that can't be read ends up with the same code as one whose bytes differ.
    const isSame = content && (await sha256(content)) === source.sha256
    return isSame ? content : 'paper_review_source_changed'
  }

  private async upload(row: OutboxRow, path: string, generation: number, reviewed?: Blob) {
    const { groupId } = row
    const name = path.slice(path.lastIndexOf('/') + 1)
    const original = reviewed ?? (await this.files.read(path))
    // Reviewed bytes and PDFs go out untouched under their own name; a photo that can't be read
    // takes this way too, with no content.
    if (!original || reviewed || chatIsPdfPath(name)) {
      return uploadMedia(this.api, { groupId, name, content: original, generation })
    }
    // Asked with the original bytes, before anything is made smaller, since the hash of a smaller
    // copy would be another one.
    const known = await this.attachKnown(groupId, name, original, generation)
    if (known) return known

    const isPaper = row.metadata[PAPER_PHOTO] === true
    // "scan.heic" becomes "scan.jpg", and of "a.b.png" only the last ending changes.
    const photoName = `${name.replace(/\.[^.]*$/, '')}.jpg`
    const send = (content: Blob) => uploadMedia(this.api, { groupId, name: photoName, content, generation })
    const result = await send((await this.prepared(path, original, row.metadata)) ?? original)
    // A second try is made for paper photos alone, and just once: its result is final for this
    // round, even if it is too large again.
    if (!isPaper || result.code !== 'image_too_large') return result
    const limit = (result.limitKb ?? USUAL_LIMIT_KB) * 1024
    // Starts from the original again, not from the copy that was refused, so the picture isn't
    // reduced twice.
    const smaller = await this.photos.smaller(path, (photos) => photos.within(original, limit))
    return smaller ? send(smaller) : result
  }

  /** Without an answer here the bytes go the usual way. */
  private async attachKnown(groupId: string, name: string, original: Blob, generation: number) {
    if (!this.config.feature('upload_once')) return undefined
    const hash = await sha256(original)
    if (!this.prechecked.isKept(hash)) return undefined
    const result = await attachPrechecked(this.api, { groupId, name, sha256: hash, generation })
    this.log.add('upload_once', { ok: result.value !== undefined, status: result.status })
    // A failed attach becomes undefined, and the caller goes on to upload the bytes.
    return result.value && result
  }

  private async logged(row: OutboxRow, path: string, upload: () => Promise<ChatApiResult<ChatAttachment>>) {
    const photo = path.slice(path.lastIndexOf('/') + 1)
    const start = this.clock.now().getTime()
    // Attempts counts the failures so far, so the first try is logged as 1.
    this.note(row, 'chat_upload_start', { group_id: row.groupId, photo, attempt: row.attempts + 1 })
    const result = await upload()
    const { status, value, code, said } = result
    // Covers all that the upload did, with reading, preparing and a second try, not just the time
    // on the line.
    const ms = this.clock.now().getTime() - start
    const outcome = value ? { media_id: value.mediaId } : { error: code ?? said ?? '' }
    this.note(row, 'chat_upload_end', { photo, status, ms, ...outcome })
    return result
  }

  private note(row: OutboxRow, event: string, fields: Record<string, unknown>) {
    // Messages without the paper photo mark leave no trace here, so callers needn't check that
    // themselves.
    if (row.metadata[PAPER_PHOTO] === true) this.log.add(event, { client_msg_id: row.clientMsgId, ...fields })
  }
}
