import type { Platform } from '#platform/Platform.ts'
import type { WatchedScreen } from '#platform/screenPicture/ScreenPicture.ts'

interface Receiver {
  readonly send: (picture: Uint8Array<ArrayBuffer>) => void
  /** This phone can't draw its screen. */
  readonly onGivenUp: () => void
}

const SCALE = 0.55
const PAUSE_MS = 350
const SLOW_PAUSE_MS = 1200
const SLOW_AFTER = 5
const GIVE_UP_AFTER = 15
const LONGEST_MS = 10_000

const noPicture = (): never => {
  throw new Error('The screen gave no picture')
}

/** Pictures of the screen, one after the other, for as long as somebody may see them. */
export class ScreenFrames {
  readonly #phone: Pick<Platform, 'screenPicture' | 'clock'>
  readonly #receiver: Receiver
  #screen: WatchedScreen | undefined
  #last: Uint8Array<ArrayBuffer> | undefined
  #failures = 0
  #isOn = false
  /** Each time of sharing has a number: a picture that was begun in an earlier one is nobody's any more. */
  #run = 0
  #cancel = () => {}

  constructor(phone: Pick<Platform, 'screenPicture' | 'clock'>, receiver: Receiver) {
    this.#phone = phone
    this.#receiver = receiver
  }

  share(isOn: boolean): void {
    this.#isOn = isOn
    this.#run += 1
    this.#cancel()
    this.#last = undefined
    this.#screen?.end()
    this.#screen = undefined
    if (isOn && this.#failures < GIVE_UP_AFTER) this.#next(PAUSE_MS)
  }

  /** The user has allowed it again: what failed before doesn't count. */
  startAnew(): void {
    const hadGivenUp = this.#failures >= GIVE_UP_AFTER
    this.#failures = 0
    if (hadGivenUp && this.#isOn) this.share(true)
  }

  #next(ms: number) {
    this.#cancel = this.#phone.clock.after(ms, () => void this.#take())
  }

  async #take() {
    const run = this.#run
    const isOurs = () => run === this.#run
    const { clock } = this.#phone
    const begunAt = clock.now().getTime()
    try {
      const screen = this.#screen ?? (await this.#phone.screenPicture.watch())
      if (!isOurs()) return screen.end()
      this.#screen = screen
      const isTouched = screen.isTouched()
      if (this.#last && (isTouched || !screen.hasChanged())) this.#receiver.send(this.#last)
      else if (!isTouched) {
        const picture = await Promise.race([screen.draw(SCALE), clock.wait(LONGEST_MS).then(noPicture)])
        // Meanwhile it may have been forbidden.
        if (!isOurs()) return
        if (picture?.length === 0) noPicture()
        if (picture) {
          this.#last = picture
          this.#failures = 0
          this.#receiver.send(picture)
        }
      }
    } catch {
      if (!isOurs()) return
      this.#last = undefined
      this.#failures += 1
      if (this.#failures >= GIVE_UP_AFTER) return this.#receiver.onGivenUp()
    }
    const pause = this.#failures >= SLOW_AFTER ? SLOW_PAUSE_MS : PAUSE_MS
    const took = clock.now().getTime() - begunAt
    // Drawing holds up the page: at least half of the time is the user's.
    this.#next(Math.max(pause - took, took))
  }
}
