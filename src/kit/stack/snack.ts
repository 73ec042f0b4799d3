import { observableRef } from 'mobx'
import type { ReactNode } from 'react'
import { makeState } from '#core/makeState.ts'

export interface SnackOptions {
  readonly tone?: 'error' | 'success' | 'info' | 'warning' | 'plain'
  readonly ms?: number
  /** Until somebody closes it. */
  readonly stays?: boolean
  /** In place of the tone's own. */
  readonly icon?: ReactNode
  readonly action?: { readonly label: string; readonly onTap: () => void }
  /** `older`: the brighter colours of the older screens. */
  readonly look?: 'v2' | 'older'
  readonly testId?: string
}

export interface Snack extends SnackOptions {
  readonly id: number
  readonly text: string
}

/** The one notice on screen. A new one takes its place. */
class Snacks {
  shown: Snack | undefined
  #timer: ReturnType<typeof setTimeout> | undefined
  #made = 0

  constructor() {
    makeState(this, { shown: observableRef })
  }

  show(text: string, { ms = 3000, ...options }: SnackOptions) {
    clearTimeout(this.#timer)
    this.#made += 1
    this.shown = { ...options, text, id: this.#made }
    if (!options.stays) this.#timer = setTimeout(this.hide, ms)
  }

  hide() {
    clearTimeout(this.#timer)
    this.shown = undefined
  }
}

export const snacks = new Snacks()

/** A short notice at the lower edge. Errors are read aloud at once. */
export const snack = (text: string, options: SnackOptions = {}) => snacks.show(text, options)
