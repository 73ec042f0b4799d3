import { makeAutoObservable, observableRef } from 'mobx'
import type { ReactNode } from 'react'
import type { Work } from '#core/drafts/Work.ts'
import type { Door } from './Door.ts'
import type { SheetShape } from './SheetShape.ts'

export interface Layer<Result> {
  readonly as: 'page' | 'sheet' | 'dialog' | 'block'
  readonly content: (close: (result?: Result) => void) => ReactNode
  readonly shape?: SheetShape
  readonly door?: Door<never, Result>
  readonly input?: unknown
}

/** One page, sheet or dialog on the stack. */
export class StackEntry<Result = unknown> {
  readonly id: number
  readonly layer: Layer<Result>
  isOpen = true
  /** How many works in it are running that must end before it may close. */
  busy = 0
  /** What is entered in its forms. */
  works: readonly Work[] = []
  /** What is typed into its fields, for a layer whose forms hand over no work. */
  letters: Work | undefined = undefined
  /** What the back gesture does in place of closing. */
  onBack: (() => void) | undefined = undefined
  /** The same of a navigation, when none of its pages has an `onBack`. */
  backAround: (() => void) | undefined = undefined
  /** Its view: how it comes on top of all others, and off the screen. */
  view: { show(): void; hide(): void } | undefined

  constructor(id: number, layer: Layer<Result>) {
    this.id = id
    this.layer = layer
    makeAutoObservable(this, {
      id: false,
      layer: observableRef,
      view: false,
      works: false,
      letters: false,
      allWorks: false,
      isUnsaved: false,
      onBack: false,
      backAround: false,
    })
  }

  get allWorks(): readonly Work[] {
    const { works, letters } = this
    return works.length === 0 && letters ? [letters] : works
  }

  get isUnsaved(): boolean {
    return this.allWorks.some((work) => work.isUnsaved)
  }

  /** Whether the back gesture and a tap outside may close it. */
  get mayClose(): boolean {
    return this.busy === 0 && this.layer.as !== 'block' && this.layer.shape?.dismissable !== false
  }
}
