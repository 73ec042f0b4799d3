import { computedStruct, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { AppConfig } from '#core/config/AppConfig.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { ChatCapabilities } from '#data/chat/chat/ChatCapabilities.ts'
import { type GalleryPhoto, photoKey } from '#data/chat/chat/gallery.ts'
import { photoMarkupSource } from '#data/chat/chat/photoMarkup.ts'
import type { ViewedPhoto, ViewedPhotos } from './screens.ts'

/** So near to the oldest photo the ones before it are fetched. */
const NEAR_OLDEST = 2
const MOST_PAGES = 5

/** The same photo has the same key, whatever else has come or gone. */
export const keyOf = (photo: ViewedPhoto): string => ('message' in photo ? photoKey(photo) : photo.attachment.url)

/** Which photo is seen. It is known by itself and not by its place, which changes as photos come and go. */
export class ViewerState extends InApp {
  areBarsShown = true
  private seen: string
  /** As the server has said in this session. */
  private takesDrawings = false
  #isLoading = false
  #hasEnded = false
  readonly #viewed: ViewedPhotos
  readonly #config = this.app.get(AppConfig)
  readonly #capabilities = this.app.get(ChatCapabilities)

  constructor(app: App, viewed: ViewedPhotos) {
    super(app)
    this.#viewed = viewed
    this.seen = keyOf(viewed.first)
    makeState(this, { keys: computedStruct, addresses: computedStruct })
  }

  get photos(): readonly ViewedPhoto[] {
    return this.#viewed.photos()
  }

  get keys(): readonly string[] {
    return this.photos.map(keyOf)
  }

  get addresses(): readonly string[] {
    return this.photos.map(({ attachment }) => attachment.url)
  }

  /** −1 when it has just been taken away, until the next one is seen. */
  get at(): number {
    return this.keys.indexOf(this.seen)
  }

  get current(): ViewedPhoto | undefined {
    return this.photos[this.at]
  }

  /** The photo that is seen, when a message has brought it. */
  get chatPhoto(): GalleryPhoto | undefined {
    const { current } = this
    return current && 'message' in current ? current : undefined
  }

  get canReply(): boolean {
    return this.#viewed.onReply !== undefined && this.chatPhoto?.message.sendState === 'sent'
  }

  get canDraw(): boolean {
    const { chatPhoto } = this
    const isOffered = this.#viewed.onDrawn && this.takesDrawings && this.#config.feature('chat_photo_pen')
    return Boolean(isOffered && chatPhoto && photoMarkupSource(chatPhoto.message, chatPhoto.attachment))
  }

  start(): () => void {
    this.#hasEnded = false
    if (this.#viewed.onDrawn && this.#config.feature('chat_photo_pen')) void this.askForPen()
    return () => {
      this.#hasEnded = true
    }
  }

  see(key: string) {
    this.seen = key
    void this.loadOlder()
  }

  toggleBars() {
    this.areBarsShown = !this.areBarsShown
  }

  /** Pages without a photo are passed over, a few of them for each move of the user. */
  async loadOlder(): Promise<void> {
    const { loadOlder } = this.#viewed
    if (!loadOlder || this.#isLoading || this.at < 0 || this.at > NEAR_OLDEST) return
    this.#isLoading = true
    const [oldest] = this.keys
    for (let page = 0; page < MOST_PAGES && !this.#hasEnded && this.keys[0] === oldest; page++) {
      if (!(await loadOlder().catch(() => false))) break
    }
    this.#isLoading = false
  }

  private async askForPen() {
    const { photoMarkup } = await this.#capabilities.ask()
    runInAction(() => {
      this.takesDrawings = photoMarkup
    })
  }
}
