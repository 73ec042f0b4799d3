import type { JsonFields } from '#core/json/JsonFields.ts'
import { asObject } from '#core/server/ApiResponse.ts'

/** How much it matters, from the most to the least. */
const REQUEST_TYPES = ['critical', 'important', 'normal', 'other'] as const
export type RequestType = (typeof REQUEST_TYPES)[number]

/** Something for the server that waits for the network. */
export type QueuedRequest = ReturnType<typeof readQueuedRequest>

export const readQueuedRequest = (request: JsonFields) => ({
  id: request.required('text', 'id'),
  method: request.required('text', 'method'),
  endpoint: request.required('text', 'endpoint'),
  body: asObject(request.value('body')),
  queryParams: asObject(request.value('query_params')),
  /** How often it has failed. */
  retryCount: request.wholeNumber('retry_count') ?? 0,
  /** A higher one goes first. */
  priority: request.wholeNumber('priority') ?? 1,
  createdAt: request.required('dateTime', 'created_at'),
  lastAttempt: request.dateTime('last_attempt'),
  type: REQUEST_TYPES.find((type) => `RequestType.${type}` === request.text('type')) ?? 'other',
})

export const writeQueuedRequest = (request: QueuedRequest): string =>
  JSON.stringify({
    id: request.id,
    method: request.method,
    endpoint: request.endpoint,
    body: request.body,
    query_params: request.queryParams,
    retry_count: request.retryCount,
    priority: request.priority,
    created_at: request.createdAt.toISOString(),
    last_attempt: request.lastAttempt?.toISOString(),
    type: `RequestType.${request.type}`,
  })
