import type { FunctionComponent } from 'react'
import type { SheetShape } from './SheetShape.ts'

/** What a screen is given: its input, and `close` to end itself with an answer. */
export type ScreenProps<Input, Result = void> = Input & { readonly close: (result?: Result) => void }

/** A screen that loads when it is opened. */
export interface Door<Input, Result> {
  /** For the logs: the name of the screen's file. */
  readonly name: string
  readonly as: 'page' | 'sheet'
  readonly shape: SheetShape
  readonly screen: Loaded<ScreenProps<Input, Result>>
}

/** A view in a file of its own, fetched once. */
export class Loaded<Props> {
  view: FunctionComponent<Props> | undefined
  private readonly fetch: () => Promise<{ default: FunctionComponent<Props> }>
  private underway: Promise<FunctionComponent<Props>> | undefined

  constructor(fetch: () => Promise<{ default: FunctionComponent<Props> }>) {
    this.fetch = fetch
  }

  /** Call it early for what will surely be opened next. */
  load(): Promise<FunctionComponent<Props>> {
    this.underway ??= this.fetch().then(
      (file) => {
        this.view = file.default
        return file.default
      },
      (failure) => {
        this.underway = undefined
        throw failure
      },
    )
    return this.underway
  }
}
