import { observableRef, runInAction } from 'mobx'
import type { ReactNode } from 'react'
import { makeState } from '#core/makeState.ts'
import type { Door } from './Door.ts'
import { layerView } from './layerView.ts'
import { type Layer, StackEntry } from './StackEntry.ts'

/** Longer than a layer is still there after it has closed. */
const LEAVING_MS = 320

interface TopScreen {
  readonly name: string
  readonly door: Door<never, never>
  readonly input: unknown
}

/** The browser's own steps back, one for each open layer. Answers wait until it stands where it should. */
export interface Steps {
  keep(count: number): Promise<void>
}

/** Pages, sheets and dialogs over the route below. Each answers the one who opened it. */
class PageStack {
  /** From the lowest to the top one, with those that are just leaving. */
  entries: readonly StackEntry[] = []
  /** Stands over whatever is open, and can be tapped there. For work that few ever begin; all else is given to the view. */
  over: ReactNode = undefined
  steps: Steps | undefined
  #made = 0
  /** Of the page below all layers. */
  private inside = { steps: 0, back: () => {} }
  readonly #answers = new Map<StackEntry, (result: unknown) => void>()

  constructor() {
    makeState<this, 'inside'>(this, {
      entries: observableRef,
      over: observableRef,
      steps: false,
      inside: observableRef,
    })
  }

  get open(): readonly StackEntry[] {
    return this.entries.filter((entry) => entry.isOpen)
  }

  /** How many steps of the browser belong to what is open now. */
  get depth(): number {
    return this.inside.steps + this.open.length
  }

  putOver(piece: ReactNode) {
    this.over = piece
  }

  /** For a page that leads through steps: while it stands at a later one, the back gesture calls `back`. */
  stepInside(steps: number, back: () => void = () => {}) {
    this.inside = { steps, back }
    void this.steps?.keep(this.depth)
  }

  /** The uppermost screen with a door; small sheets and dialogs over it don't count. */
  get top(): TopScreen | undefined {
    const layer = this.topPage?.layer
    const door = layer?.door as Door<never, never> | undefined
    return door && { name: door.name, door, input: layer?.input }
  }

  /** The layer in which it stands. */
  get topPage(): StackEntry | undefined {
    return this.open.findLast((entry) => entry.layer.door)
  }

  push<Result>(layer: Layer<Result>): Promise<Result | undefined> {
    const entry = this.add(layer) as StackEntry
    return new Promise((answer) => {
      this.#answers.set(entry, answer as (result: unknown) => void)
    })
  }

  /** For who closes it himself, and wants no answer. */
  add<Result>(layer: Layer<Result>): StackEntry<Result> {
    // Here, and not with the next picture: a slow phone draws for as long as the file takes.
    layerView.load().catch(() => {})
    this.#made += 1
    const entry = new StackEntry(this.#made, layer)
    this.entries = [...this.entries, entry as StackEntry]
    void this.steps?.keep(this.depth)
    return entry
  }

  /** Ends a layer, wherever it lies. What was opened above it ends too, without an answer. */
  close<Result>(entry: StackEntry<Result>, result?: Result) {
    const at = this.open.indexOf(entry as StackEntry)
    if (at < 0) return
    const ending = this.open.slice(at)
    // From the top down: each gives the focus back to a control in the one below it.
    for (const one of ending.toReversed()) {
      one.isOpen = false
      one.view?.hide()
    }
    const settled = this.steps?.keep(this.depth)
    const answer = () => {
      for (const one of ending) {
        this.#answers.get(one)?.(one === entry ? result : undefined)
        this.#answers.delete(one)
      }
    }
    // Whoever gets the answer may go to another path at once; a step back that is still under way would undo that.
    if (settled) void settled.then(answer)
    else answer()
    setTimeout(() => this.remove(ending), LEAVING_MS)
  }

  /** The back gesture, Escape or a tap outside. False when the top one refuses or there is none. */
  back(): boolean {
    const top = this.open.at(-1)
    if (!top && this.inside.steps > 0) {
      this.inside.back()
      return true
    }
    if (!top?.mayClose) return false
    const onBack = top.onBack ?? top.backAround
    if (onBack) onBack()
    else this.close(top)
    return true
  }

  /** When the browser has closed a layer that refuses to. Those above it must come on top again. */
  showAgain(entry: StackEntry) {
    for (const one of this.open.slice(this.open.indexOf(entry))) one.view?.show()
  }

  /** For a change of the path below: all end without an answer, busy ones too. */
  closeAll() {
    const lowest = this.open[0]
    if (lowest) this.close(lowest)
  }

  /** While `work` runs, the layer can't be closed by the user. */
  async holdOpen<T>(entry: StackEntry, work: Promise<T>): Promise<T> {
    entry.busy += 1
    try {
      return await work
    } finally {
      runInAction(() => {
        entry.busy -= 1
      })
    }
  }

  private remove(gone: readonly StackEntry[]) {
    this.entries = this.entries.filter((entry) => !gone.includes(entry))
  }
}

export const pageStack = new PageStack()
