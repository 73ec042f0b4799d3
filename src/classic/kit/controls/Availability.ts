import { makeAutoObservable, observableRef, runInAction } from 'mobx'
import type { Clock } from '#platform/clock/Clock.ts'

const MOST_KEPT = 30

interface Question<Answer> {
  readonly key: string
  readonly ask: () => Promise<Answer>
  readonly whenFailed: Answer
}

/** Asks the server about what stands in a field, once the typing pauses. Only the answer for the present text shows. */
export class Availability<Answer> {
  isChecking = false
  answer: Answer | undefined = undefined
  #current: string | undefined = undefined
  readonly #answers = new Map<string, Answer>()
  readonly #running = new Set<string>()
  #cancel = () => {}
  readonly #clock: Clock
  readonly #pauseMs: number

  constructor(clock: Clock, pauseMs: number) {
    this.#clock = clock
    this.#pauseMs = pauseMs
    makeAutoObservable(this, { answer: observableRef })
  }

  /** Nothing to ask about: the text isn't complete, or the field is gone. */
  clear() {
    this.#cancel()
    this.#current = undefined
    this.answer = undefined
    this.isChecking = false
  }

  /** The same text may be given again and again; a failed check is then tried anew. */
  check(question: Question<Answer>) {
    const { key } = question
    if (key === this.#current && this.isChecking) return
    this.#cancel()
    this.#current = key
    this.answer = this.#answers.get(key)
    this.isChecking = this.answer === undefined
    if (this.isChecking && !this.#running.has(key)) {
      this.#cancel = this.#clock.after(this.#pauseMs, () => void this.ask(question))
    }
  }

  private async ask({ key, ask, whenFailed }: Question<Answer>) {
    this.#running.add(key)
    let answer = whenFailed
    try {
      answer = await ask()
      // Also kept when another text stands there by now: changed back, it needs no second call.
      if (this.#answers.size > MOST_KEPT) this.#answers.clear()
      this.#answers.set(key, answer)
    } catch {}
    this.#running.delete(key)
    if (key !== this.#current) return
    runInAction(() => {
      this.answer = answer
      this.isChecking = false
    })
  }
}
