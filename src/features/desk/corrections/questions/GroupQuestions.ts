import { observable, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { SingleFlight } from '#core/async/SingleFlight.ts'
import { makeState } from '#core/makeState.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { isSystemLike } from '#data/chat/chat/notices/isSystemLike.ts'
import { detectQuestionLanguage } from '#data/desk/questions/questionLanguage.ts'
import { readSourceQuestion } from '#data/desk/questions/readSourceQuestion.ts'
import type { SourceQuestionLanguage } from '#data/desk/questions/sourceQuestion.ts'
import type { OpenGroup } from '#features/chat/chat/screens.ts'
import { DOUBLE_TAP_MS } from '#kit/touch/useStill.ts'
import type { Clock } from '#platform/clock/Clock.ts'

/** What all questions in one open group share. */
class GroupQuestions {
  /** An answer comes below all else, and moves the next question under the finger that has just tapped. */
  isMoving = false
  readonly #group: OpenGroup
  readonly #me: string
  readonly #clock: Clock
  /** By message: a row that was scrolled away comes back as the user has left it. */
  readonly #chosen = observable.map<string, SourceQuestionLanguage>()
  /** By message: two answers that are tapped at once would contradict each other. */
  readonly #answering = new SingleFlight<string, void>()

  constructor(group: OpenGroup, me: string, clock: Clock) {
    this.#group = group
    this.#me = me
    this.#clock = clock
    makeState(this, { languageOf: false })
  }

  /** In which the group itself writes. */
  get language(): SourceQuestionLanguage {
    return detectQuestionLanguage(this.#group.messages)
  }

  /** The user's last answer to each message, also while it waits: read once for all questions. */
  get answers(): ReadonlyMap<string, ChatMessage> {
    const answers = new Map<string, ChatMessage>()
    for (const message of this.#group.messages) {
      const { replyToId, hidden, senderId, seq } = message
      if (!replyToId || hidden || (senderId !== this.#me && seq !== 0) || isSystemLike(message)) continue
      answers.set(replyToId, message)
    }
    return answers
  }

  languageOf = (id: string): SourceQuestionLanguage => this.#chosen.get(id) ?? this.language

  speak(id: string, language: SourceQuestionLanguage) {
    this.#chosen.set(id, language)
  }

  /** Rejects when the question isn't asked like this any more, and when the answer can't be kept on this phone. */
  answer(id: string, reply: string): Promise<void> {
    this.isMoving = true
    const end = () => runInAction(() => (this.isMoving = false))
    const sent = this.#answering.run(id, () => this.send(id, reply))
    void sent.catch(() => {}).then(() => this.#clock.after(DOUBLE_TAP_MS, end))
    return sent
  }

  private async send(id: string, reply: string): Promise<void> {
    if (!this.#group.isCurrent) throw new Error('source_question_scope_changed')
    const asked = this.#group.messageWithId(id)
    const question = asked && readSourceQuestion(asked)
    const isOffered = Object.values(question?.copies ?? {}).some(({ choices }) =>
      choices.some((choice) => choice.reply === reply),
    )
    if (!isOffered || question?.resolved) throw new Error('source_question_changed')
    await this.#group.sendText(reply, id)
  }
}

const known = new WeakMap<OpenGroup, GroupQuestions>()

export function questionsOf(group: OpenGroup, app: App): GroupQuestions {
  const questions = known.get(group) ?? new GroupQuestions(group, app.session.getUserId() ?? '', app.platform.clock)
  known.set(group, questions)
  return questions
}
