/*
 * Tells what kind of connection the phone has, from `navigator.onLine` and the Network Information
 * API where the browser has it, and asks the server itself whether it can be reached. The kind is
 * read afresh each time; only a listener's last known kind is remembered.
 */
import type { Fetch } from '../fetch/Fetch.ts'
import type { ConnectionKind, Connectivity } from './Connectivity.ts'

const REACHED_WITHIN_MS = 3000
const KINDS: Record<string, ConnectionKind> = { wifi: 'wifi', cellular: 'mobile', ethernet: 'ethernet', none: 'none' }

type Connection = EventTarget & { readonly type?: string }
const connection = () => (navigator as Navigator & { connection?: Connection }).connection

export function browserConnectivity(server: string, send: Fetch): Connectivity {
  // Online with `cellular` gives `mobile`; online without a known type gives `other`. Offline wins
  // over whatever type is reported.
  const present = (): ConnectionKind => (navigator.onLine ? (KINDS[connection()?.type ?? ''] ?? 'other') : 'none')
  return {
    get kind() {
      return present()
    },
    onChange: (listener) => {
      let last = present()
      // The browser also reports a mere change of speed.
      const look = () => {
        if (present() === last) return
        last = present()
        listener(last)
      }
      const ending = new AbortController()
      // `connection()` is undefined in some browsers, hence the `?.` below. One signal takes all
      // these listeners off together.
      for (const source of [window, connection()]) {
        for (const type of ['online', 'offline', 'change']) {
          source?.addEventListener(type, look, { signal: ending.signal })
        }
      }
      return () => ending.abort()
    },
    reachable: async () => {
      const question = new Request(`${server}/api/app/version-check`, {
        method: 'HEAD',
        cache: 'no-store',
        signal: AbortSignal.timeout(REACHED_WITHIN_MS),
      })
      // Any answer will do, also a refusal: somebody is there.
      return send(question).then(
        () => true,
        () => false,
      )
    },
  }
}
