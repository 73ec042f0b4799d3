import { makeAutoObservable, observableRef } from 'mobx'
import type { ReactNode } from 'react'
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
  /** Something was typed or drawn in it that would be lost. */
  isUnsaved = false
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
      isUnsaved: false,
      onBack: false,
      backAround: false,
    })
  }

  /** Whether the back gesture and a tap outside may close it. */
  get mayClose(): boolean {
    return this.busy === 0 && this.layer.as !== 'block' && this.layer.shape?.dismissable !== false
  }
}
