import { observableRef, runInAction } from 'mobx'
import type { RefObject } from 'react'
import type { VirtualizerHandle } from 'virtua'
import { makeState } from '#core/makeState.ts'
import { phoneToday } from '#core/time/businessDay.ts'
import type { Clock } from '#platform/clock/Clock.ts'
import { FirstRows } from './FirstRows.ts'
import { holdsPiece, type TimelineRow } from './TimelineRow.ts'

/** From here on the newest message counts as seen. */
const NEAR_BOTTOM = 48
const AT_BOTTOM = 1
const CHIP_MS = 1100
/** So many screens before the oldest row the next ones are asked for. */
const OLDER_FROM = 1.5
const MOST_FRAMES = 40
/** A busy phone draws a flying list no more often. */
const FLIGHT_MS = 100
/** After so long it doesn't move any more: the library doesn't tell the end of each movement of its own. */
const REST_MS = 200

interface Place {
  readonly key: string
  /** Of the row's upper edge, from the top of the list. */
  readonly top: number
}

interface Options {
  readonly onReachedBottom?: () => void
  readonly onLoadOlder?: () => void
}

/** Where one stands in a list that grows at both ends: it follows the newest row, or keeps what is being read in place. */
export class TimelineState {
  atBottom = true
  /** Rows that came below while something else was being read. */
  newCount = 0
  /** The day at the top, while one scrolls. */
  floatingDate: Date | undefined = undefined
  /** It has been told to stand somewhere else than at its end. */
  isAimed = false
  isFloatingShown = false
  /** Neither the list nor the size of a row has just changed. */
  isAtRest = true
  /** Rises whenever the user moves the list: then a movement of ours that was planned before is no longer wanted. */
  interaction = 0
  options: Options = {}
  readonly first: FirstRows
  #following = true
  #isHeld = false
  #isPaused = false
  #isMoving = false
  #movedAt = 0
  /** A finger has let go of it while it moved. */
  #isFlung = false
  /** The movement under way, or the last one, is the user's. */
  #isUsers = false
  /** The list is on its way to its end, and corrects itself in both directions. */
  #isJumping = false
  #jump = 0
  private rows: readonly TimelineRow[] = []
  /** Others are on their way into the list: a piece may stand where it won't stay. */
  #isBehind = false
  #place: Place | undefined = undefined
  #cutRow: { readonly key: string; readonly size: number } | undefined = undefined
  #width = 0
  #scroller: HTMLElement | undefined = undefined
  /** Empty until the first rows come. */
  #handle: RefObject<VirtualizerHandle | null> | undefined = undefined
  #hideLater = () => {}
  #restLater = () => {}
  readonly #clock: Clock

  constructor(clock: Clock, isCovered = false) {
    this.#clock = clock
    this.first = new FirstRows(isCovered)
    makeState<this, 'rows'>(this, {
      floatingDate: observableRef,
      interaction: false,
      options: false,
      first: false,
      rows: observableRef,
      holds: false,
    })
  }

  /** To be called when there are rows to draw. */
  draw(): () => void {
    // While the list finds its place, the library draws nothing above the view, and would then draw all of it at once.
    return this.first.draw({
      isAtEnd: () => this.#following,
      isStill: () => !this.#isHeld && !(this.#isMoving && this.#clock.now().getTime() - this.#movedAt < REST_MS),
      over: this.askOlder,
    })
  }

  attach(scroller: HTMLElement, list: RefObject<VirtualizerHandle | null>): () => void {
    this.#scroller = scroller
    this.#handle = list
    this.isAtRest = true
    const sizes = new ResizeObserver(this.viewChanged)
    sizes.observe(scroller)
    return () => {
      sizes.disconnect()
      this.#hideLater()
      this.#restLater()
      this.#jump += 1
      this.#scroller = undefined
      this.#handle = undefined
    }
  }

  /** Observable: what has been loaded is put in a moment later. */
  holds = (key: string): boolean => this.rows.some((row) => holdsPiece(row, key))

  /** There are newer rows, and they will be put in. */
  fallBehind() {
    this.#isBehind = true
  }

  /** After the rows have been put in. */
  show(rows: readonly TimelineRow[]) {
    this.#isBehind = false
    const before = this.rows
    this.rows = rows
    const first = before[0]
    if (first && !this.atBottom) {
      // Not from the last row on: what still waits to be sent stays below all that comes.
      const inFront = rows.findIndex(({ key }) => key === first.key)
      if (inFront >= 0) this.newCount += Math.max(0, rows.length - inFront - before.length)
    } else if (this.atBottom && !this.#isHeld) {
      this.#following = true
    }
    // The list was on its way to its end, which is further on now.
    if (this.#isJumping && rows.length !== before.length) this.jumpToEnd()
    this.settle()
  }

  /** After each change of a size: the end stays the end, and what is read stays where it is. */
  resized() {
    const list = this.#list
    if (!list) return
    this.stir()
    if (!this.#following) {
      const at = list.findItemIndex(list.scrollOffset)
      const top = list.getItemOffset(at) - list.scrollOffset
      const cut = this.#cutRow
      // The list itself makes up for rows above the view, and not for the one that its edge cuts. One that fills the
      // view is being read itself, and grows at its end.
      if (cut && top < 0 && top + cut.size < list.viewportSize && !this.#isMoving && cut.key === this.rows[at]?.key) {
        const grown = list.getItemSize(at) - cut.size
        // A movement of the list's own would be repeated with each later change of a size.
        if (Math.abs(grown) > 0.5) this.#scroller?.scrollBy(0, grown)
      }
      this.notePlace()
    }
    this.settle()
  }

  scrolled() {
    if (this.#isUsers) this.first.end()
    this.#isMoving = true
    this.#movedAt = this.#clock.now().getTime()
    if (this.#following && !this.#isJumping && this.#wasPulledBack) this.touched()
    this.notePlace()
    this.noteBottom()
    this.stir()
    if (this.isFloatingShown) this.nameDay()
    this.askOlder()
  }

  scrollEnded() {
    this.#isMoving = false
    this.notePlace()
    if (this.#isUsers && !this.#isHeld) this.settleUser()
    if (this.#gap <= AT_BOTTOM) this.#isJumping = false
    this.settle()
    this.hideChipSoon()
    if (this.atBottom) this.options.onReachedBottom?.()
  }

  isFlying(): boolean {
    return this.#isFlung && this.#isMoving && this.#clock.now().getTime() - this.#movedAt < FLIGHT_MS
  }

  /** The user moves the list, by whatever means. */
  touched() {
    this.interaction += 1
    this.#jump += 1
    this.#isUsers = true
    this.#isJumping = false
    this.#following = false
    this.#hideLater()
    this.isFloatingShown = this.rows.some(({ at }) => at)
    this.nameDay()
    this.hideChipSoon()
  }

  held() {
    this.#isHeld = true
    this.touched()
  }

  released() {
    this.#isHeld = false
    this.#isFlung = this.#isMoving
    if (!this.#isMoving) this.settleUser()
    this.hideChipSoon()
  }

  /** New rows don't move the others until the answer is called: something points at one of them. */
  pause(): () => void {
    this.#isPaused = true
    return () => {
      this.#isPaused = false
      this.settle()
    }
  }

  /** What the user opens now grows below his finger. */
  stay() {
    this.#following = false
  }

  /** To the newest row, and stay there. */
  neecheChalo() {
    this.interaction += 1
    this.#jump += 1
    // What the user did before has ended: where this movement rests for a moment is no choice of his.
    this.#isUsers = false
    this.newCount = 0
    this.atBottom = true
    this.#following = true
    const scroller = this.#scroller
    if (!scroller) return
    this.first.end()
    const isNear = this.#gap < 2 * scroller.clientHeight
    if (isNear) scroller.scrollTo({ top: scroller.scrollHeight, behavior: 'smooth' })
    else {
      this.#isJumping = true
      this.jumpToEnd()
    }
    this.options.onReachedBottom?.()
  }

  /** Answers whether it stands in view. `warna`: what to look for when there is no such piece. */
  async scrollToPiece(key: string, warna?: string): Promise<boolean> {
    const list = this.#list
    const scroller = this.#scroller
    if (!list || !scroller) return false
    this.isAimed = true
    this.first.end()
    this.#jump += 1
    const jump = this.#jump
    // New rows are measured with the next picture: until then most of them seem to be in view.
    let wasWithin = false
    for (let frame = 0; frame < MOST_FRAMES; frame++) {
      const wanted = [key, warna].find((one) => one && this.holds(one))
      if (!wanted) return false
      this.#following = false
      const at = this.rows.findIndex((row) => holdsPiece(row, wanted))
      const piece = scroller.querySelector(`[data-piece="${CSS.escape(wanted)}"]`)
      const isThere = piece !== null && isWithin(piece, scroller)
      if (isThere && wasWithin && this.first.isInView && !this.#isBehind) {
        this.#following = this.#gap <= AT_BOTTOM
        runInAction(() => this.noteBottom())
        return true
      }
      wasWithin = isThere
      if (!piece) list.scrollToIndex(at, { align: 'start' })
      else if (!isThere) piece.scrollIntoView({ block: 'start' })
      // Once it stands there, it is looked for again when all around it is drawn: each look has the list laid out.
      do await new Promise(requestAnimationFrame)
      while (wasWithin && this.first.isDrawing && jump === this.#jump)
      if (jump !== this.#jump || this.#list !== list) return false
    }
    return false
  }

  /** Where the user has left the list decides whether it follows. */
  private settleUser() {
    this.#isUsers = false
    this.#following = this.#gap <= AT_BOTTOM
  }

  /**
   * Tab, a screen reader or a search moves the list without a touch or a key of its own. We move it only downwards
   * while it follows its end, and rows that change their size above the view leave the noted one where it was.
   */
  get #wasPulledBack(): boolean {
    const list = this.#list
    const place = this.#place
    const at = this.rows.findLastIndex(({ key }) => key === place?.key)
    if (!list || !place || at < 0 || this.#gap <= NEAR_BOTTOM) return false
    return list.getItemOffset(at) - list.scrollOffset > place.top + AT_BOTTOM
  }

  get #list(): VirtualizerHandle | null | undefined {
    return this.#handle?.current
  }

  /** Read from the page: MobX would keep it until an action ends, as it was before the list scrolled. */
  get #gap(): number {
    const scroller = this.#scroller
    return scroller ? scroller.scrollHeight - scroller.clientHeight - scroller.scrollTop : 0
  }

  private settle() {
    if (this.#following && !this.#isHeld && !this.#isPaused) this.toEnd()
    this.noteBottom()
    // A few hidden messages, or one album, don't fill the screen, and never scroll.
    this.askOlder()
  }

  /** A jump of the list's own goes on with each row that it measures, and only another one ends it. */
  private jumpToEnd() {
    this.#list?.scrollToIndex(this.rows.length - 1, { align: 'end' })
    this.toEnd()
  }

  private toEnd() {
    const scroller = this.#scroller
    if (scroller && this.#gap > 0.5) scroller.scrollTop = scroller.scrollHeight
  }

  private viewChanged() {
    const scroller = this.#scroller
    const list = this.#list
    if (!scroller?.clientHeight || !list) return
    const isTurned = this.#width > 0 && this.#width !== scroller.clientWidth
    this.#width = scroller.clientWidth
    const place = this.#place
    if (isTurned && place && !this.#following) {
      const at = this.rows.findIndex(({ key }) => key === place.key)
      if (at >= 0) list.scrollToIndex(at, { align: 'start', offset: -place.top })
    }
    this.settle()
  }

  private notePlace() {
    const { rows } = this
    const list = this.#list
    if (!list?.viewportSize || !rows.length) return
    const at = list.findItemIndex(list.scrollOffset)
    const row = rows[at]
    if (!row) return
    this.#place = { key: row.key, top: list.getItemOffset(at) - list.scrollOffset }
    this.#cutRow = { key: row.key, size: list.getItemSize(at) }
  }

  private noteBottom() {
    if (!this.#scroller?.clientHeight) return
    this.atBottom = this.#gap <= NEAR_BOTTOM
    if (this.atBottom) this.newCount = 0
  }

  private askOlder() {
    const list = this.#list
    // What comes would be put in between the pictures of the first rows.
    if (!this.first.isOver) return
    if (list?.viewportSize && list.scrollOffset <= OLDER_FROM * list.viewportSize) this.options.onLoadOlder?.()
  }

  private nameDay() {
    const { rows } = this
    const list = this.#list
    const from = list ? list.findItemIndex(list.scrollOffset) : 0
    const day = rows.slice(from, from + 20).find(({ at }) => at)?.at
    const isSame = day && this.floatingDate && phoneToday(day) === phoneToday(this.floatingDate)
    if (!isSame) this.floatingDate = day
  }

  private stir() {
    // At the end nothing waits for it.
    if (this.atBottom && this.isAtRest) return
    this.isAtRest = false
    this.#restLater()
    this.#restLater = this.#clock.after(REST_MS, this.settleDown)
  }

  private settleDown() {
    this.isAtRest = true
  }

  private hideChipSoon() {
    this.#hideLater()
    if (!this.isFloatingShown || this.#isHeld) return
    this.#hideLater = this.#clock.after(CHIP_MS, () => {
      if (this.#isMoving) this.hideChipSoon()
      else this.hideChip()
    })
  }

  private hideChip() {
    this.isFloatingShown = false
  }
}

function isWithin(piece: Element, scroller: Element): boolean {
  const [one, all] = [piece.getBoundingClientRect(), scroller.getBoundingClientRect()]
  return one.top >= all.top - 1 && one.top < all.bottom - Math.min(one.height, 40)
}
