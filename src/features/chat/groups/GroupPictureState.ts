/*
 * Sends a new picture for a group, or its removal, and turns the answer into words. Both ways
 * share one Action, so the view has a single busy flag to read. Each request names the revision of
 * the picture that the details hold, and a success or a conflict loads those details again for the
 * next one.
 */
import type { App } from '#core/App.ts'
import { Action } from '#core/async/Action.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { CHAT_PHOTO_BYTES, ChatMedia } from '#core/photos/ChatMedia.ts'
import { ChatApi, type ChatApiResult, mayStillSucceed } from '#data/chat/chat/ChatApi.ts'
import { type ChatGroupAvatarChange, removeGroupPicture, uploadGroupPicture } from '#data/chat/chat/groupPicture.ts'
import { chatTexts } from '#data/chat/chat/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { GroupDetailsState } from './GroupDetailsState.ts'
import { groupTexts } from './texts/index.ts'

/** How a change of the picture has ended, in words. */
export interface PictureResult {
  readonly text: string
  readonly isDone: boolean
  /** It may succeed later. */
  readonly mayRetry: boolean
}

/** Gives a group its own picture, or takes it away. */
export class GroupPictureState extends InApp {
  readonly work: Action
  readonly #details: GroupDetailsState
  readonly #api = this.app.get(ChatApi)
  readonly #media = this.app.get(ChatMedia)
  readonly #bhasha = this.app.get(Bhasha)
  readonly #generation: number

  constructor(app: App, details: GroupDetailsState) {
    super(app)
    this.#details = details
    this.#generation = app.session.generation
    this.work = new Action(app)
    makeState(this, { work: false })
  }

  change(picked: Blob): Promise<PictureResult | undefined> {
    return this.tell(this.#bhasha.of(groupTexts).groupPhotoUpdated, () => this.upload(picked))
  }

  remove(): Promise<PictureResult | undefined> {
    return this.tell(this.#bhasha.of(groupTexts).groupPhotoRemoved, () => removeGroupPicture(this.#api, this.place))
  }

  /**
   * Read anew for every request, so a try after a reload sends the newer revision. The generation
   * stays the one from when this state was made.
   */
  private get place() {
    const { group, info } = this.#details
    return { groupId: group.id, revision: info?.avatarRevision, generation: this.#generation }
  }

  /** Some groups take less than others: then once more, as small as the server says. */
  private async upload(picked: Blob): Promise<ChatApiResult<ChatGroupAvatarChange>> {
    const first = await this.uploadWithin(picked, CHAT_PHOTO_BYTES)
    // A refusal that names 200 KB gives 200 * 1024 = 204800 bytes. The second try is made only
    // when that is below the first limit; a missing limit counts as 0 and ends it. It starts from
    // the picked picture again, not from the one already made smaller.
    const limit = (first.limitKb ?? 0) * 1024
    const isWorthwhile = first.status === 413 && limit > 0 && limit < CHAT_PHOTO_BYTES
    return isWorthwhile && this.#details.isCurrent ? this.uploadWithin(picked, limit) : first
  }

  private async uploadWithin(picked: Blob, bytes: number): Promise<ChatApiResult<ChatGroupAvatarChange>> {
    const photo = await this.#media.forChat(picked, bytes)
    // Both answers are given without asking the server, in its own terms, so that refusal finds
    // words for them: 400 leads to the formats, 413 to the size. This 413 carries no limit, so
    // upload doesn't try again after it.
    if (!photo) return { status: 400 }
    if (photo.size > bytes) return { status: 413 }
    return uploadGroupPicture(this.#api, { ...this.place, photo, name: 'group-picture.jpg' })
  }

  private async tell(
    said: string,
    change: () => Promise<ChatApiResult<ChatGroupAvatarChange>>,
  ): Promise<PictureResult | undefined> {
    const result = await this.work.run(change)
    if (!result) return undefined
    const isDone = result.value !== undefined
    if (isDone) this.#details.noteChange()
    // After a conflict the revision held here is out of date, and without a load the next try
    // would send it again. Nobody waits for the load, so the result is told without delay.
    if (isDone || isConflict(result)) void this.#details.load()
    return isDone
      ? { text: said, isDone, mayRetry: false }
      : { text: this.refusal(result), isDone, mayRetry: mayStillSucceed(result) }
  }

  private refusal(result: ChatApiResult<unknown>): string {
    const t = this.#bhasha.of(chatTexts)
    const own = this.#bhasha.of(groupTexts)
    const { status, code } = result
    // The order decides where status and code both say something: a 403 with the code
    // group_avatars_off gets the words of noGroupPhotosYet, not those about who may change the
    // picture.
    if (isConflict(result)) return own.groupPhotoJustChanged
    if (status === 413 || code === 'image_too_large') return t.photoTooLarge
    if (status === 404 || code === 'group_avatars_off') return own.noGroupPhotosYet
    if (status === 403) return own.whoChangesGroupPhoto
    return status === 400 ? own.photoFormats : own.groupPhotoNotUpdated
  }
}

const isConflict = ({ status, code }: ChatApiResult<unknown>) => status === 409 || code === 'revision_conflict'
