import { apiPath } from '#core/server/apiPath.ts'
import type { ChatApi, ChatApiResult } from '#data/chat/chat/ChatApi.ts'
import { type OpsQuestion, readOpsQuestion } from './opsQuestion.ts'

const SECONDS = 12
/** How many letters the reason has for which a question is marked as resolved. */
export const resolveReason = { minLength: 3, maxLength: 1000 }

export function isValidResolveReason(reason: string): boolean {
  const { length } = reason.trim()
  return length >= resolveReason.minLength && length <= resolveReason.maxLength
}

/** In the server's order. Only the owner and admins may read them: 403 for others, 404 where nothing is reviewed. */
export const opsQuestions = (api: ChatApi, groupId: string): Promise<ChatApiResult<readonly OpsQuestion[]>> =>
  api.call(
    { method: 'GET', path: apiPath`/api/chat/groups/${groupId}/ops-questions`, tenant: 'ifKnown', seconds: SECONDS },
    (answer) => {
      const questions = answer.value('questions')
      if (!Array.isArray(questions)) throw new Error('No questions in the answer')
      return questions.flatMap((question) => readOpsQuestion(question) ?? [])
    },
  )

/** Closes the question. The day's accounts stay as they are. */
export async function resolveOpsQuestion(
  api: ChatApi,
  { groupId, questionId, reason }: { groupId: string; questionId: string; reason: string },
): Promise<ChatApiResult<true>> {
  if (!isValidResolveReason(reason)) return { status: 400, code: 'invalid_reason' }
  return api.call(
    {
      method: 'POST',
      path: apiPath`/api/chat/groups/${groupId}/ops-questions/${questionId}/resolve`,
      json: { reason: reason.trim() },
      tenant: 'ifKnown',
      seconds: SECONDS,
    },
    (answer) => {
      if (answer.value('resolved') !== true) throw new Error('Not resolved')
      return true
    },
  )
}
