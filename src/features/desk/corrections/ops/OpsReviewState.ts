import { runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { getOrMake } from '#core/getOrMake.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { ChatApi, type ChatApiResult } from '#data/chat/chat/ChatApi.ts'
import { responseOf } from '#data/chat/chat/responseOf.ts'
import type { OpsQuestion } from '#data/desk/questions/opsQuestion.ts'
import { opsQuestions, resolveOpsQuestion } from '#data/desk/questions/opsQuestionCalls.ts'

/** One group's questions about the work, and marking them as resolved, one at a time. */
export class OpsReviewState extends InApp {
  /** The question that is being resolved. */
  resolvingId: string | undefined = undefined
  /** By question: of a try that may have arrived nobody sends a second one without looking. */
  readonly #saves = new Map<string, SureSave>()
  /** Why one is resolved, by question: a try that has failed doesn't ask for it again. */
  readonly #reasons = new Map<string, string>()
  /** Of the last try to resolve one. */
  #status = 0
  #isOpen = false
  readonly #api = this.app.get(ChatApi)
  readonly #groupId: string
  /** Also a refusal is an answer here: it takes the place of the questions, and says why. */
  readonly #answer: Load<ChatApiResult<readonly OpsQuestion[]>>

  constructor(app: App, groupId: string) {
    super(app)
    this.#groupId = groupId
    this.#answer = new Load(app, () => opsQuestions(this.#api, groupId))
    makeState(this)
  }

  get value(): readonly OpsQuestion[] | undefined {
    return this.#answer.value?.value
  }

  get isLoading(): boolean {
    return this.#answer.isLoading
  }

  get hasFailed(): boolean {
    return this.#answer.value !== undefined && this.value === undefined
  }

  /** Of the last answer; 0 without one. */
  get status(): number {
    return this.#answer.value?.status ?? 0
  }

  load(): Promise<void> {
    this.#isOpen = true
    return this.#answer.load()
  }

  stop() {
    this.#isOpen = false
    this.#answer.stop()
  }

  /** Whether it may have been resolved already, and only has to be looked up. */
  isUnknown = ({ id }: OpsQuestion): boolean => this.#saves.get(id)?.state === 'unknown'

  /** What was typed for it last. */
  reasonFor = ({ id }: OpsQuestion): string | undefined => this.#reasons.get(id)

  /** "done", or the status of what went wrong, 0 for no answer. undefined: nobody waits for it any more. */
  async resolve({ id }: OpsQuestion, reason: string): Promise<'done' | number | undefined> {
    if (this.resolvingId !== undefined) return undefined
    this.resolvingId = id
    this.#status = 0
    if (reason) this.#reasons.set(id, reason)
    const saving = getOrMake(this.#saves, id, () => new SureSave(this.app))
    const end = await saving.save(
      async () => {
        const result = await resolveOpsQuestion(this.#api, { groupId: this.#groupId, questionId: id, reason })
        this.#status = result.status
        return responseOf(result)
      },
      async () => {
        const listed = (await opsQuestions(this.#api, this.#groupId)).value?.find((one) => one.id === id)
        return listed && { isDone: listed.status === 'resolved' }
      },
    )
    runInAction(() => {
      this.resolvingId = undefined
    })
    if (!this.#isOpen) return undefined
    if (end !== 'saved') return end && this.#status
    void this.load()
    return 'done'
  }
}
