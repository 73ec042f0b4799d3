import { runInAction, when } from 'mobx'
import { endAll } from '#core/async/endAll.ts'
import { painted } from '#core/async/painted.ts'
import { makeState } from '#core/makeState.ts'
import type { Clock } from '#platform/clock/Clock.ts'
import type { GroupState } from './GroupState.ts'
import { unreadLineKey } from './timelineRows.ts'

/** So long the messages wait unseen for the place where one has stopped reading. */
const PATIENCE_MS = 1000

/** Brings a group that is opened to where one has stopped reading, and shows its messages there. */
export class ReadingStart {
  /** Whether the messages are before his eyes. */
  isShown = false
  /** The first unread message was found when he was reading already: a button leads there. */
  isUnreadAbove = false
  /** Whether the place is found; before, nothing counts as seen. */
  isPlaced = false
  /** He may have begun to read what is new, and nothing takes it away from him. */
  #isReading = false
  readonly #group: GroupState
  readonly #clock: Clock

  constructor(group: GroupState, clock: Clock) {
    this.#group = group
    this.#clock = clock
    makeState(this, { isPlaced: false })
  }

  start(): () => void {
    const { chat, unread, opened } = this.#group
    const endings: (() => void)[] = [
      when(
        // What this phone remembers of a group may end where the unread messages begin.
        () => chat.isLoaded || unread.isHeld || (chat.highestSeq > 0 && opened.initialRecord !== undefined),
        () => void this.findPlace(),
      ),
      when(
        // What waits to be sent is seen at once.
        () => !chat.loading || this.#group.messages.length > 0,
        () => unread.hasBegun || this.show(),
      ),
      when(
        () => unread.hasBegun,
        () => endings.push(this.#clock.after(PATIENCE_MS, this.beginReading)),
      ),
    ]
    return endAll(endings)
  }

  /** To the first unread message, however far up it is. */
  async showUnread(): Promise<void> {
    const { timeline, unread } = this.#group
    const { interaction } = timeline
    const isUntouched = () => this.#group.isCurrent && timeline.interaction === interaction
    if (await unread.find(isUntouched)) await this.toUnread(isUntouched)
  }

  sawUnread() {
    this.isUnreadAbove = false
  }

  private show() {
    this.isShown = true
  }

  private beginReading() {
    this.#isReading = true
    this.show()
  }

  /** Where one has stopped reading, unless he reads or has moved the list meanwhile. */
  private async findPlace() {
    const { chat, timeline, unread, opened } = this.#group
    const { interaction, atBottom } = timeline
    const isUntouched = () =>
      this.#group.isCurrent && atBottom && !this.#isReading && timeline.interaction === interaction
    const { initialRecord } = opened
    if (initialRecord) await this.#group.showSheet(initialRecord)
    else if ((await unread.find(isUntouched)) && !(await this.toUnread(isUntouched)))
      runInAction(() => {
        this.isUnreadAbove = true
      })
    this.show()
    // What follows asks the server: not with the picture in which the messages appear.
    await painted()
    this.isPlaced = true
    if (timeline.atBottom) this.#group.reachedBottom()
    // What fits on the screen never scrolls, and would ask for nothing older. The server says whether there is any.
    await when(() => chat.isLoaded || !this.#group.isCurrent)
    timeline.resized()
  }

  private async toUnread(isWanted: () => boolean): Promise<boolean> {
    const { timeline, unread } = this.#group
    const line = () => unread.first && unreadLineKey(unread.first.message)
    // Whoever writes meanwhile has read all, and there is no line above the unread any more.
    await when(() => !this.#group.isCurrent || !unread.first || timeline.holds(line()!))
    const key = line()
    return key !== undefined && isWanted() && timeline.scrollToPiece(key)
  }
}
