import type { Platform } from '#platform/Platform.ts'

export interface Tokens {
  readonly token: string
  readonly refreshToken: string | undefined
}

interface Shared extends Tokens {
  /** Of their session. */
  readonly stamp: string | undefined
}

const TOPIC = 'unstored_tokens'
const AGAIN_MS = 60_000

/**
 * Renewed tokens that a full phone couldn't store. They work until the app ends, and in all its windows: one that took the
 * old ones from the disk would have the server end the session for all.
 */
export class UnstoredTokens {
  held: Tokens | undefined
  private readonly windows: Platform['windows']
  private readonly clock: Platform['clock']
  private readonly stamp: () => string | undefined

  /** `onGiven`: another window has shared its own. */
  constructor({ windows, clock }: Platform, stamp: () => string | undefined, onGiven: () => void) {
    this.windows = windows
    this.clock = clock
    this.stamp = stamp
    windows.hear(TOPIC, (message) => {
      if (message === 'ask') return this.share()
      const { stamp, ...tokens } = message as Shared
      const isNew = tokens.token !== this.held?.token
      if (!isNew || !stamp || stamp !== this.stamp()) return
      this.held = tokens
      onGiven()
    })
    windows.post(TOPIC, 'ask')
  }

  /** `store` is called again and again: the user may make room at any time. */
  hold(tokens: Tokens, store: () => unknown) {
    this.held = tokens
    this.share()
    this.clock.after(AGAIN_MS, () => this.held === tokens && store())
  }

  private share() {
    if (this.held) this.windows.post(TOPIC, { ...this.held, stamp: this.stamp() } satisfies Shared)
  }
}
