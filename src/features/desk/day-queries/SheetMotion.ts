/*
 * Keeps the height of the answer sheet and moves it between closed and open. Two movements run
 * side by side: `panel` goes from 0 to 1 as the sheet opens, and `grown` from 0 to 1 as its
 * sections take on newly measured heights. `layout` is worked out from both and from the screen,
 * so a change to any of them moves the sheet. `end` has to be called when the sheet goes, to stop
 * both glides.
 */
import { observableRef } from 'mobx'
import { makeState } from '#core/makeState.ts'
import { glide, prefersStillness } from './glide.ts'
import { isWide, type SheetLayout, type SheetRoom, sheetLayout } from './sheetLayout.ts'

const OPEN_MS = 300
const RESIZE_MS = 220
/** In pixels for each millisecond. */
const FLING = 0.3

export type Section = 0 | 1 | 2 | 3
type Screen = Omit<SheetRoom, 'sections' | 'panel'>
type Heights = SheetRoom['sections']

/** Until they are measured. */
const USUAL: Heights = [64, 72, 260, 72]

/** How high the sheet stands, and where it is going. */
export class SheetMotion {
  screen: Screen = { width: 0, height: 0, safeTop: 0, safeBottom: 0, keyboard: 0 }
  /** Where the sheet is going, or stands. */
  isOpen = true
  private panel = 1
  private measured: readonly (number | undefined)[] = [undefined, undefined, undefined, undefined]
  private before: Heights = USUAL
  private grown = 1
  #stopPanel = () => {}
  #stopGrowing = () => {}

  constructor() {
    // These are watched by reference: put a new object or array in their place, as altering the
    // old one goes unnoticed.
    makeState<this, 'measured' | 'before'>(this, {
      screen: observableRef,
      measured: observableRef,
      before: observableRef,
    })
  }

  get isMeasured(): boolean {
    return this.screen.height > 0 && !this.measured.includes(undefined)
  }

  get isWide(): boolean {
    return isWide(this.screen)
  }

  get isCompact(): boolean {
    return this.layout.compact
  }

  get hasKeyboard(): boolean {
    return this.screen.keyboard > 0
  }

  get sections(): Heights {
    const heights = USUAL.map((usual, section) => {
      const start = this.before[section]!
      // Partway between the old height and the new: from 72 to 120, half grown, gives 96.
      return start + ((this.measured[section] ?? usual) - start) * this.grown
    })
    return heights as unknown as Heights
  }

  get layout(): SheetLayout {
    return sheetLayout({ ...this.screen, sections: this.sections, panel: this.panel })
  }

  resize(screen: Screen) {
    this.screen = screen
  }

  measure(section: Section, height: number) {
    if (this.measured[section] === height) return
    const isFirst = this.measured.includes(undefined)
    // Taken before `measured` changes. A section measured anew in mid-glide thus goes on from the
    // height it has now, and doesn't jump.
    this.before = this.sections
    this.measured = this.measured.with(section, height)
    this.#stopGrowing()
    if (isFirst || prefersStillness()) this.grow(1)
    else {
      this.grow(0)
      this.#stopGrowing = glide(RESIZE_MS, this.grow)
    }
  }

  setOpen(isOpen: boolean) {
    this.#stopPanel()
    this.isOpen = isOpen
    // Starts from where the sheet is, which may be partway after a drag or an interrupted glide.
    const from = this.panel
    const to = isOpen ? 1 : 0
    this.#stopPanel = glide(OPEN_MS, (share) => this.pull(from + (to - from) * share))
  }

  /** Under a finger that has moved so far down since it took the sheet at `from`. */
  drag(from: number, distance: number) {
    this.#stopPanel()
    // With a travel of 400, a finger 100 pixels down from fully open leaves the sheet at 0.75. The
    // least divisor of 1 guards against a travel of zero.
    this.pull(from - distance / Math.max(1, this.layout.travel))
  }

  /** Lets go at this speed. */
  drop(speed: number) {
    // Downward speed is positive. At 0.5 the sheet closes even from nearly open, at -0.5 it opens;
    // at 0.3 or slower it goes to the nearer end, and from exactly halfway it opens.
    this.setOpen(Math.abs(speed) > FLING ? speed < 0 : this.panel >= 0.5)
  }

  get pulled(): number {
    return this.panel
  }

  end() {
    this.#stopPanel()
    this.#stopGrowing()
  }

  private pull(panel: number) {
    // Dragging past either end leaves the sheet at that end.
    this.panel = Math.min(1, Math.max(0, panel))
  }

  private grow(share: number) {
    this.grown = share
  }
}
