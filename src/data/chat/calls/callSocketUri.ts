import type { CallKey } from './CallApi.ts'

export type CallRole = 'caller' | 'callee'

interface Caller {
  readonly serverUrl: string
  /** Of the server's own word: see `CallLines.trust`. */
  readonly callHost: string | undefined
  readonly token: string
  readonly deviceId: string
}

/** Where the two sides of a call talk to each other. Holds the token: never to be logged. */
export function callSocketUri(
  { callId, roomToken, wsUrl }: CallKey,
  role: CallRole,
  { serverUrl, callHost, token, deviceId }: Caller,
): string {
  const server = serverUrl.replace(/^http/, 'ws')
  const isKnown = wsUrl && [server, callHost].some((host) => host && isAt(host, wsUrl))
  const base = isKnown ? wsUrl : `${server}/calls/ws`
  const query = { call_id: callId, token, role, device_id: deviceId, ...(roomToken && { room_token: roomToken }) }
  const asked = Object.entries(query).map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
  return base + (base.includes('?') ? '&' : '?') + asked.join('&')
}

/** The token goes along, so a push can't lead it to somebody else. */
const isAt = (host: string, address: string) =>
  URL.canParse(address) && new URL(address).origin === new URL(host).origin
