import type { SocketChannel, Sockets } from '../sockets/Sockets.ts'
import type { PushTokens } from './PushTokens.ts'

const TOKEN = 'standin_push_token'
const AGAIN_MS = 1000

/**
 * The stand-in reaches the phone while a window of the app is open, also a hidden one, and the service worker hears it as
 * it would hear the phone service. Nothing of it is in a release.
 */
export function standInTokens(sockets: Sockets, serverUrl: string): PushTokens {
  const address = `${serverUrl.replace(/^http/, 'ws')}/standin/push/ws`
  let channel: SocketChannel | undefined

  const hear = (token: string) =>
    new Promise<void>((ended) => {
      channel = sockets.open(`${address}?token=${token}`, {
        onOpen: () => {},
        onMessage: async (text) =>
          (await navigator.serviceWorker.ready).active?.postMessage({ push: JSON.parse(text) }),
        onClose: ended,
      })
    })

  /** One window of the phone, for as long as it is there. */
  const listening = navigator.locks.request(TOKEN, async () => {
    for (;;) {
      const token = localStorage.getItem(TOKEN)
      if (token) await hear(token)
      await new Promise((again) => setTimeout(again, AGAIN_MS))
    }
  })
  listening.catch(() => {})
  addEventListener('storage', ({ key }) => key === TOKEN && channel?.close())

  return {
    token: async () => {
      const token = localStorage.getItem(TOKEN) ?? crypto.randomUUID()
      localStorage.setItem(TOKEN, token)
      return token
    },
    deleteToken: async () => {
      localStorage.removeItem(TOKEN)
      channel?.close()
    },
  }
}
