import { computedStruct, makeAutoObservable, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { AppConfig } from '#core/config/AppConfig.ts'
import { ChatCapabilities } from '#data/chat/ChatCapabilities.ts'
import { type GalleryPhoto, photoKey } from '#data/chat/gallery.ts'
import { photoMarkupSource } from '#data/chat/photoMarkup.ts'
import type { ViewedPhotos } from './screens.ts'

/** So near to the oldest photo the ones before it are fetched. */
const NEAR_OLDEST = 2
const MOST_PAGES = 5

/** Which photo is seen. It is known by itself and not by its place, which changes as photos come and go. */
export class ViewerState {
  areBarsShown = true
  private seen: string
  /** As the server has said in this session. */
  private takesDrawings = false
  #isLoading = false
  #hasEnded = false
  readonly #viewed: ViewedPhotos
  readonly #config: AppConfig
  readonly #capabilities: ChatCapabilities

  constructor(app: App, viewed: ViewedPhotos) {
    this.#viewed = viewed
    this.seen = photoKey(viewed.first)
    this.#config = app.get(AppConfig)
    this.#capabilities = app.get(ChatCapabilities)
    makeAutoObservable(this, { keys: computedStruct, addresses: computedStruct }, { autoBind: true })
  }

  get photos(): readonly GalleryPhoto[] {
    return this.#viewed.photos()
  }

  get keys(): readonly string[] {
    return this.photos.map(photoKey)
  }

  get addresses(): readonly string[] {
    return this.photos.map(({ attachment }) => attachment.url)
  }

  /** −1 when it has just been taken away, until the next one is seen. */
  get at(): number {
    return this.keys.indexOf(this.seen)
  }

  get current(): GalleryPhoto | undefined {
    return this.photos[this.at]
  }

  get canReply(): boolean {
    return this.#viewed.onReply !== undefined && this.current?.message.sendState === 'sent'
  }

  get canDraw(): boolean {
    const { current } = this
    const isOffered = this.#viewed.onDrawn && this.takesDrawings && this.#config.feature('chat_photo_pen')
    return Boolean(isOffered && current && photoMarkupSource(current.message, current.attachment))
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
