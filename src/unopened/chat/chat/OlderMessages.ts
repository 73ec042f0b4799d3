import { makeAutoObservable } from 'mobx'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { isSystemLike } from '#data/chat/chat/notices/isSystemLike.ts'
import { dayChanges, messageRowKey } from '#features/chat/chat/timelineRows.ts'
import { readParchaAnswer } from './ParchaQuestion.ts'

/** What one message of a group shows because of the others: read once for all of them. */
export class OlderMessages {
  readonly #group: { readonly messages: readonly ChatMessage[] }

  constructor(group: { readonly messages: readonly ChatMessage[] }) {
    this.#group = group
    makeAutoObservable(this)
  }

  /** The last option that was chosen for each question about a slip, by its code. */
  get slipAnswers(): ReadonlyMap<string, number> {
    const answers = new Map<string, number>()
    for (const { hidden, body } of this.#group.messages) {
      const answer = hidden ? undefined : readParchaAnswer(body)
      if (answer) answers.set(answer.code, answer.option)
    }
    return answers
  }

  /** Where somebody else begins to speak, by the key of the message's row. */
  get starts(): ReadonlySet<string> {
    const starts = new Set<string>()
    const isNewDay = dayChanges()
    let last: { readonly sender: string | undefined; readonly isSystem: boolean } | undefined
    for (const message of this.#group.messages) {
      const now = { sender: message.senderId, isSystem: isSystemLike(message) }
      const isOther = !last || last.sender !== now.sender || last.isSystem || now.isSystem
      if (isNewDay(message.createdAt) || isOther) starts.add(messageRowKey(message))
      last = now
    }
    return starts
  }
}
