import type { JsonFields } from '#core/json/JsonFields.ts'
import { WrongJson } from '#core/json/WrongJson.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'

/** A browser on a computer that is signed in, or asks to be. */
export type LinkedDesktop = ReturnType<typeof readDesktop>

export const readDesktop = (desktop: JsonFields) => ({
  id: desktop.anyText('id') ?? '',
  browser: desktop.anyText('browser') ?? '',
  os: desktop.anyText('os') ?? '',
  ip: desktop.anyText('ip') ?? '',
  createdAt: desktop.anyText('created_at') ?? '',
})

/** An answer without its list isn't one that says "none"; null is. */
export function readDesktops(answer: JsonFields): LinkedDesktop[] {
  if (answer.json.devices === undefined) throw new WrongJson('devices', 'a list', undefined)
  return answer.list('devices', readDesktop, 'skip')
}

/** What stands in the QR code that a computer shows. */
export const isDesktopQr = (text: string): boolean => text.startsWith('bv-link:1:')

/** Why a link wasn't made: "link_expired", "link_already_used", "link_needs_phone", or "link_failed" for the rest. */
export function linkErrorCode({ body, statusCode }: ApiResponse): string {
  if (typeof body?.code === 'string' && body.code) return body.code
  return statusCode === 410 ? 'link_expired' : 'link_failed'
}
