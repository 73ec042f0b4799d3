import type { Locks } from '#platform/locks/Locks.ts'
import type { App } from '../App.ts'
import { isJsonObject, JsonFields } from '../json/JsonFields.ts'
import { PENDING_WRITES_BOX } from '../session/PuraniAppSafai.ts'

export interface PendingRules<S, A> {
  keyOf(scope: S): string
  /** undefined or a throw: what lies there isn't such an attempt of this scope. */
  read(json: JsonFields, scope: S): A | undefined
  /** 'boxes' unless said. */
  where?: 'boxes' | 'secrets'
  /** What can't be read gives way to a new attempt. Only for what the server itself would refuse the second time. */
  replacesUnreadable?: boolean
}

/** What may be done while nobody else, in this window or another, touches the attempt. */
export interface HeldWrite<A> {
  /** occupied: something lies there already. started: it is on the disk, and may be sent. */
  begin(attempt: A): Promise<'started' | 'occupied' | 'failed'>
  /** Only if this attempt still lies there. */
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
 * Attempts to write what must be booked once. Each is written down, sent under its own id, and deleted only on proof. As
 * long as one lies there, no new one of the same scope begins.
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

  /** blocked: something lies there that can't be read. It may be a payment, so it is told and never deleted. */
  async read(scope: S): Promise<{ found: A } | 'none' | 'blocked'> {
    try {
      const text = await this.store.read(this.rules.keyOf(scope))
      if (text === undefined) return 'none'
      return { found: this.attemptIn(text, scope) }
    } catch {
      return 'blocked'
    }
  }

  /**
   * Never waits: whoever waited for another window's send would find the place free again, and pay as well. So it is
   * "occupied" also while somebody holds it, even if nothing lies there afterwards.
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

  /** For the whole send, so that no second one runs beside it. Inside, use `held`: the calls above would wait for ever. */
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
          // One that has been read again may have its fields in another order.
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
