import type { Sockets } from '../sockets/Sockets.ts'
import type { PushTokens } from './PushTokens.ts'
import { workerReady } from './workerReady.ts'

const TOKEN = 'standin_push_token'
const AGAIN_MS = 1000

/**
 * The stand-in reaches the phone while a window of the app is open, also a hidden one, and the service worker hears it as
 * it would hear the phone service. Nothing of it is in a release.
 */
export function standInTokens(sockets: Sockets, serverUrl: string): PushTokens {
  const address = `${serverUrl.replace(/^http/, 'ws')}/standin/push/ws`
  let isListening = false

  /** One window of the phone, for as long as it is there. */
  async function listen() {
    if (isListening) return
    isListening = true
    await navigator.locks.request(TOKEN, async () => {
      for (let token = localStorage[TOKEN]; token; token = localStorage[TOKEN]) {
        await hear(token)
        await new Promise((again) => setTimeout(again, AGAIN_MS))
      }
    })
    isListening = false
  }

  const hear = (token: string) =>
    new Promise<void>((ended) => {
      sockets.open(`${address}?token=${token}`, {
        onOpen: () => {},
        onMessage: async (text) => {
          // A message to a phone that has thrown its token away reaches nobody.
          if (localStorage[TOKEN] === token) (await workerReady()).active?.postMessage({ push: JSON.parse(text) })
        },
        onClose: ended,
      })
    })

  return {
    token: async () => {
      localStorage[TOKEN] ??= crypto.randomUUID()
      void listen()
      return localStorage[TOKEN]
    },
    deleteToken: async () => void localStorage.removeItem(TOKEN),
  }
}
