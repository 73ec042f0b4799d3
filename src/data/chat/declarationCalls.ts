/*
 * Sends cash counts and daily declarations of a group to the server, reads the declarations of one
 * business day and posts a review of one of them. Each function makes a single call and hands back
 * the answer's JSON as it came, so checking its fields is left to the caller. The bodies to be
 * posted pass through unchanged, too.
 */
import type { JsonObject } from '#core/json/JsonFields.ts'
import { apiPath } from '#core/server/apiPath.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import type { ChatApi, ChatApiResult } from './ChatApi.ts'

const SECONDS = 12

/** `generation` is the session in which the count was begun: once another one has followed, nothing is sent. */
export const postCashCount = (
  api: ChatApi,
  groupId: string,
  json: JsonObject,
  generation: number,
): Promise<ChatApiResult<JsonObject>> =>
  api.call(
    { method: 'POST', path: apiPath`/api/chat/groups/${groupId}/cash-counts`, json, generation, seconds: SECONDS },
    (answer) => answer.json,
  )

/** `generation` as for `postCashCount`. */
export const postDailyDeclaration = (
  api: ChatApi,
  groupId: string,
  json: JsonObject,
  generation: number,
): Promise<ChatApiResult<JsonObject>> =>
  api.call(
    {
      method: 'POST',
      path: apiPath`/api/chat/groups/${groupId}/daily-declarations`,
      json,
      generation,
      seconds: SECONDS,
    },
    (answer) => answer.json,
  )

/**
 * Reads by day, not by id: the answer is for the whole group on `businessDate`. No `generation` is
 * passed, unlike in the two posts above.
 */
export const dailyDeclarations = (
  api: ChatApi,
  groupId: string,
  businessDate: IsoDay,
): Promise<ChatApiResult<JsonObject>> =>
  api.call(
    {
      method: 'GET',
      path: apiPath`/api/chat/groups/${groupId}/daily-declarations`,
      query: { business_date: businessDate },
      seconds: SECONDS,
    },
    (answer) => answer.json,
  )

/**
 * The declaration is named in the path and not added to `json`. This post carries no `generation`,
 * so it isn't tied to the session in which the review was begun.
 */
export const reviewDailyDeclaration = (
  api: ChatApi,
  groupId: string,
  declarationId: string,
  json: JsonObject,
): Promise<ChatApiResult<JsonObject>> =>
  api.call(
    {
      method: 'POST',
      path: apiPath`/api/chat/groups/${groupId}/daily-declarations/${declarationId}/review`,
      json,
      seconds: SECONDS,
    },
    (answer) => answer.json,
  )
