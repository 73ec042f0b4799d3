import { observableRef } from 'mobx'
import type { App } from '../App.ts'
import { InApp } from '../InApp.ts'
import { AppLogger } from '../logging/AppLogger.ts'
import { makeState } from '../makeState.ts'
import { ApiResponse } from '../server/ApiResponse.ts'
import type { SameEntry } from './AlreadyWritten.ts'
import { type EntryId, newEntryId } from './EntryId.ts'
import type { EntryInDoubt } from './EntryInDoubt.ts'
import { tryOnce } from './tryOnce.ts'

/** Asks whether the change is there. undefined or a throw: nobody can say now. */
export type Look = () => Promise<Done | undefined>

interface Done {
  /** undefined: what has changed since may be somebody else's work, and nobody will ever know. */
  readonly isDone: boolean | undefined
}

/** `id`: the same for each try of an entry. Sent along, it has a late first try booked as one with the next. */
type Send = (id: EntryId) => Promise<ApiResponse>

interface Attempt {
  readonly send: Send
  readonly look: Look
}

/** How a try has ended. An answer says why nothing is booked. */
export type TryEnd = 'idle' | 'saved' | 'unknown' | ApiResponse

const LOOK_MS = 20_000

/** Another window has sent the entry with which both began: sent from here as well it would be booked twice. */
export const SENT_ELSEWHERE = 'sent_elsewhere'
/** The user says that the books have it already: nothing was sent, and nothing has failed. */
export const SAME_ENTRY = 'same_entry'
/** The user was asked whether he means it, and hasn't said yes: nothing was sent, and nothing has failed. */
export const NOT_SAID = 'not_said'
/** The phone can't keep its other windows from sending the same: nothing was sent. */
export const NO_LOCK = 'no_lock'

/**
 * One change of money or stock that exists, made once even if its answer is lost. Each takes a `SureSave` of its own.
 *
 * saved: the server has it. refused: it hasn't, and the form may change and try again. unknown: nobody knows yet. Then
 * what was sent stays locked; the next tap looks first, and sends the same again only when it still isn't there.
 */
export class SureSave extends InApp {
  state: 'idle' | 'saving' | 'saved' | 'refused' | 'unknown' = 'idle'
  /**
   * Why it was refused. undefined when its user hasn't meant it, or the books have it already: that is no failure.
   */
  refusal: ApiResponse | undefined = undefined
  /** The form's earlier entry may have arrived, and the phone can't read it any more: the user has to look for it. */
  hasLostEarlier = false
  /** He has called this the same as his: nothing was sent, and its form closes, or goes on with the rest. */
  there: SameEntry | undefined = undefined
  /** The same for each try, also after a refusal. */
  readonly id: EntryId = newEntryId()
  /** In doubt it is there again when its form is opened anew. Else its user has to look for it in the list. */
  comesBack = false
  /** Knows the ways out of a doubt. Missing for a change of what exists. */
  entry: EntryInDoubt | undefined = undefined
  #attempt: Attempt | undefined
  readonly #phone = this.app.platform.clock
  readonly #isCurrent: () => boolean

  constructor(app: App) {
    super(app)
    this.#isCurrent = app.session.sameAsNow()
    makeState(this, {
      refusal: observableRef,
      there: observableRef,
      id: false,
      comesBack: false,
      entry: false,
    })
  }

  /** Nothing of the entry may change now: it is on its way, or may have arrived. */
  get locked(): boolean {
    return this.state !== 'idle' && this.state !== 'refused'
  }

  /** false once the session has changed: the entry isn't for whoever is signed in now. */
  get isCurrent(): boolean {
    return this.#isCurrent()
  }

  /** Answers how the try has ended; undefined for a second tap, and once somebody else has signed in. */
  async save(send: Send, look: Look): Promise<'saved' | 'refused' | 'unknown' | undefined> {
    if (this.state === 'saving' || this.state === 'saved' || !this.isCurrent) return undefined
    const mayBeThere = this.state === 'unknown'
    // What may have arrived is sent again as it was, whatever the form holds by now.
    if (!mayBeThere) this.#attempt = { send, look }
    return this.run(() => this.#try(mayBeThere))
  }

  loseEarlier(): void {
    this.hasLostEarlier = true
  }

  /** Nothing may change while `work` runs. It answers how that has ended. */
  async run<End extends TryEnd>(work: () => Promise<End>) {
    this.state = 'saving'
    this.refusal = undefined
    const end = await work()
    return this.isCurrent ? this.stand(end) : undefined
  }

  stand<End extends TryEnd>(end: End) {
    const isRefused = end instanceof ApiResponse && end.code !== SAME_ENTRY && end.code !== NOT_SAID
    this.refusal = isRefused ? end : undefined
    const isThere = end instanceof ApiResponse && end.code === SAME_ENTRY
    this.there = isThere ? (end.data as SameEntry | undefined) : undefined
    const state = (end instanceof ApiResponse ? 'refused' : end) as Exclude<End, ApiResponse> | 'refused'
    this.state = state
    return state
  }

  async #try(mayBeDone: boolean): Promise<'saved' | 'unknown' | ApiResponse> {
    const wasDone = mayBeDone ? await this.isThere() : false
    if (wasDone !== false || !this.isCurrent) return wasDone ? 'saved' : 'unknown'
    const { send } = this.#attempt!
    // Without another way out, a form that the server can't digest would stay locked.
    return tryOnce({ mayBeDone, send: () => send(this.id), isDone: () => this.isThere(), endsByFault: true })
  }

  private async isThere(): Promise<boolean | undefined> {
    const { promise: late, resolve } = Promise.withResolvers<undefined>()
    const cancel = this.#phone.after(LOOK_MS, () => resolve(undefined))
    try {
      return (await Promise.race([this.#attempt!.look(), late]))?.isDone
    } catch (error) {
      AppLogger.error('Nobody could look whether this was saved', error)
      return undefined
    } finally {
      cancel()
    }
  }
}
