import type { Locks } from '#platform/locks/Locks.ts'
import type { App } from '../App.ts'
import { isJsonObject, JsonFields } from '../json/JsonFields.ts'
import { PENDING_WRITES_BOX } from '../session/PuraniAppSafai.ts'

interface PendingRules<S, A> {
  keyOf(scope: S): string
  /** Reads a kept attempt. undefined or a throw: what is kept isn't an attempt of this scope. */
  read(json: JsonFields, scope: S): A | undefined
  /** Where attempts are kept: 'boxes' unless said. */
  where?: 'boxes' | 'secrets'
  /**
   * A new attempt overwrites a kept one that can't be read. The lost one may have arrived, and would then be booked
   * twice: payments to suppliers don't set this.
   */
  replacesUnreadable?: boolean
}

/** The steps on a kept attempt while nobody else, in this window or another, touches it. */
export interface HeldWrite<A> {
  /** occupied: an earlier attempt is still kept. started: this one is on the disk, and may be sent. */
  begin(attempt: A): Promise<'started' | 'occupied' | 'failed'>
  /** Writes the attempt anew, if the kept one still has its id. */
  save(attempt: A): Promise<boolean>
  clear(id: string): Promise<boolean>
  isCurrent(attempt: A): Promise<boolean>
}

interface Store {
  read(key: string): Promise<string | undefined>
  write(key: string, text: string): Promise<void>
  delete(key: string): Promise<void>
}

/**
 * For writes that must be booked only once, such as payments. Each attempt is kept on the phone, sent under its own id,
 * and deleted only when it is proved what has become of it. Until then no other attempt of the same scope begins.
 */
export class PendingWrites<S, A extends { id: string }> {
  private readonly rules: PendingRules<S, A>
  private readonly store: Store
  private readonly locks: Locks

  constructor(app: App, rules: PendingRules<S, A>) {
    this.rules = rules
    this.locks = app.platform.locks
    const { boxes, secrets } = app.platform
    const box = boxes.open(PENDING_WRITES_BOX)
    this.store =
      rules.where === 'secrets'
        ? secrets
        : {
            read: async (key) => {
              const value = await box.get(key)
              if (value instanceof Blob) throw new Error('The pending write is no text')
              return value
            },
            write: (key, text) => box.put(key, text),
            delete: (key) => box.delete(key),
          }
  }

  /** blocked: what is kept can't be read. It may be a payment, so the user is told, and it isn't deleted. */
  async read(scope: S): Promise<{ found: A } | 'none' | 'blocked'> {
    try {
      const text = await this.store.read(this.rules.keyOf(scope))
      if (text === undefined) return 'none'
      return { found: this.attemptIn(text, scope) }
    } catch {
      return 'blocked'
    }
  }

  /** Deletes what can't be read. Answers whether there was anything. */
  dropUnreadable(scope: S): Promise<boolean> {
    const key = this.rules.keyOf(scope)
    return this.locks.exclusive(lockOf(key), () =>
      orFalse(async () => {
        const lying = await this.store.read(key)
        if (lying === undefined || this.canRead(lying, scope)) return false
        await this.store.delete(key)
        return true
      }),
    )
  }

  /**
   * Doesn't wait while another window is sending: afterwards the place would be free, and this window would pay as
   * well. So the answer is "occupied" even if the other window's attempt is settled a moment later.
   */
  async begin(scope: S, attempt: A): ReturnType<HeldWrite<A>['begin']> {
    const key = this.rules.keyOf(scope)
    const release = await this.locks.tryHold(lockOf(key))
    if (!release) return 'occupied'
    try {
      return await this.held(key, scope).begin(attempt)
    } finally {
      release()
    }
  }

  save = (scope: S, attempt: A) => this.exclusive(scope, (held) => held.save(attempt))
  clear = (scope: S, id: string) => this.exclusive(scope, (held) => held.clear(id))

  /**
   * Keeps other windows out for a whole send, so that no second one runs beside it. `step` must use `held`: `save` and
   * `clear` of this class would wait for `step` itself, for ever.
   */
  exclusive<T>(scope: S, step: (held: HeldWrite<A>) => Promise<T>): Promise<T> {
    const key = this.rules.keyOf(scope)
    return this.locks.exclusive(lockOf(key), () => step(this.held(key, scope)))
  }

  private held(key: string, scope: S): HeldWrite<A> {
    const { store } = this
    const write = async (attempt: A) => {
      const text = JSON.stringify(attempt)
      await store.write(key, text)
      return (await store.read(key)) === text
    }
    const holds = async (id: string) => idIn(await store.read(key)) === id
    return {
      begin: async (attempt) => {
        try {
          const lying = await store.read(key)
          if (lying !== undefined && !(this.rules.replacesUnreadable && !this.canRead(lying, scope))) return 'occupied'
          return (await write(attempt)) ? 'started' : 'failed'
        } catch {
          return 'failed'
        }
      },
      save: (attempt) => orFalse(async () => (await holds(attempt.id)) && (await write(attempt))),
      clear: (id) =>
        orFalse(async () => {
          if ((await store.read(key)) === undefined) return true
          if (!(await holds(id))) return false
          await store.delete(key)
          return (await store.read(key)) === undefined
        }),
      isCurrent: (attempt) =>
        orFalse(async () => {
          // An attempt that was read from the disk may have its fields in another order than the same one in memory.
          const formOf = (text = '') => JSON.stringify(this.attemptIn(text, scope))
          return formOf(await store.read(key)) === formOf(JSON.stringify(attempt))
        }),
    }
  }

  private canRead(text: string, scope: S): boolean {
    try {
      return Boolean(this.attemptIn(text, scope))
    } catch {
      return false
    }
  }

  private attemptIn(text: string, scope: S): A {
    const found = this.rules.read(new JsonFields(JSON.parse(text)), scope)
    if (!found) throw new Error('This is no such attempt')
    return found
  }
}

const lockOf = (key: string) => `pending-write:${key}`

const orFalse = (step: () => Promise<boolean>) => step().catch(() => false)

function idIn(text: string | undefined): unknown {
  const json: unknown = text === undefined ? undefined : JSON.parse(text)
  return isJsonObject(json) ? json.id : undefined
}
