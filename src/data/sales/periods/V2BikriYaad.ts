import type { App } from '#core/App.ts'
import type { V2BikriRange } from './V2BikriRange.ts'

/** The period that was chosen last. Screens begin with it until somebody else signs in; before, and then, with yesterday. */
export class V2BikriYaad {
  readonly #session: App['session']
  #chosen: { readonly range: V2BikriRange; readonly generation: number } | undefined

  constructor({ session }: Pick<App, 'session'>) {
    this.#session = session
  }

  get range(): V2BikriRange {
    return this.#chosen?.generation === this.#session.generation ? this.#chosen.range : { kind: 'kal' }
  }

  remember(range: V2BikriRange): void {
    this.#chosen = { range, generation: this.#session.generation }
  }
}
