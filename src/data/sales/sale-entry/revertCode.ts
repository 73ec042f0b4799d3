import type { App } from '#core/App.ts'
import { type JsonFields, objectOf } from '#core/json/JsonFields.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { readDateTime } from '#core/time/readTime.ts'

const USUAL_LIFE_MS = 600_000

/** The server has sent codes to whoever wants to take an approved sale back. */
export interface RevertOtpResponse {
  /** Names the masked addresses to which they went. */
  readonly message: string
  readonly expiresAt: Date
}

export const requestRevertOtp = (app: App, saleId: string) =>
  app.get(ApiClient).post(apiPath`/api/sales/daily-sales/${saleId}/revert/request-otp`, {
    read: objectOf((answer) => readRevertOtp(answer, app.get(ServerClock).now())),
  })

export function readRevertOtp(answer: JsonFields, now: Date): RevertOtpResponse {
  // Not kept, but an answer in which they are something else is none.
  answer.text('sale_id')
  answer.flag('email_sent')
  answer.flag('phone_sent')
  return {
    message: answer.text('message') ?? '',
    expiresAt: readDateTime(answer.text('expires_at') ?? '') ?? new Date(now.getTime() + USUAL_LIFE_MS),
  }
}

/** Whole seconds that the codes still hold; 0 when they don't. */
export const secondsLeft = ({ expiresAt }: Pick<RevertOtpResponse, 'expiresAt'>, now: Date): number =>
  Math.max(0, Math.trunc((expiresAt.getTime() - now.getTime()) / 1000))
