import { idLike } from '#core/ids/uuid.ts'
import { isJsonObject } from '#core/json/JsonFields.ts'

const STATUSES = ['open', 'answered', 'resolved'] as const
export type OpsQuestionStatus = (typeof STATUSES)[number]

/** What the desk asks in its private review. */
export interface OpsQuestion {
  readonly id: string
  /** The message of the chat that asked. */
  readonly promptMessageId: string
  readonly status: OpsQuestionStatus
  readonly body: string
  /** "" until there is one. */
  readonly answerBody: string
}

/** undefined: it isn't whole, and the others are shown without it. */
export function readOpsQuestion(json: unknown): OpsQuestion | undefined {
  if (!isJsonObject(json)) return undefined
  const { id, prompt_message_id: promptMessageId, source_group_id: groupId, body, answer_body: answer } = json
  const status = STATUSES.find((known) => known === json.status)
  if (!idLike(id) || !idLike(promptMessageId) || !idLike(groupId) || !status) return undefined
  if (typeof body !== 'string' || !body.trim()) return undefined
  return {
    id,
    promptMessageId,
    status,
    body: body.trim(),
    answerBody: typeof answer === 'string' ? answer.trim() : '',
  }
}
