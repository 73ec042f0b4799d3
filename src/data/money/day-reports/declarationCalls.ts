/*
 * Carries cash counts and day reports to a chat group's endpoints, and lists or reviews the
 * reports there. Each request goes through `call`, which sets the time limit and hands back the
 * JSON as it came; checking it is left to the caller.
 */
import type { JsonObject } from '#core/json/JsonFields.ts'
import { apiPath } from '#core/server/apiPath.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import type { ChatApi, ChatApiResult, ChatCall } from '#data/chat/chat/ChatApi.ts'

const SECONDS = 12

type Called = Promise<ChatApiResult<JsonObject>>

/** `generation` is the session in which the count was begun: once another one has followed, nothing is sent. */
export const postCashCount = (api: ChatApi, groupId: string, json: JsonObject, generation: number): Called =>
  call(api, { method: 'POST', path: apiPath`/api/chat/groups/${groupId}/cash-counts`, json, generation })

/** `generation` as for `postCashCount`. */
export const postDailyDeclaration = (api: ChatApi, groupId: string, json: JsonObject, generation: number): Called =>
  call(api, { method: 'POST', path: declarationsOf(groupId), json, generation })

export const dailyDeclarations = (api: ChatApi, groupId: string, businessDate: IsoDay): Called =>
  call(api, { method: 'GET', path: declarationsOf(groupId), query: { business_date: businessDate } })

/**
 * Unlike the two posts above, this passes no `generation`, so the call itself isn't tied to a
 * session.
 */
export const reviewDailyDeclaration = (
  api: ChatApi,
  groupId: string,
  declarationId: string,
  json: JsonObject,
): Called =>
  call(api, {
    method: 'POST',
    path: apiPath`/api/chat/groups/${groupId}/daily-declarations/${declarationId}/review`,
    json,
  })

const declarationsOf = (groupId: string) => apiPath`/api/chat/groups/${groupId}/daily-declarations`

/**
 * `seconds` stands after the spread, so the common limit wins over one in `asked`.
 */
const call = (api: ChatApi, asked: ChatCall): Called =>
  api.call({ ...asked, seconds: SECONDS }, (answer) => answer.json)
