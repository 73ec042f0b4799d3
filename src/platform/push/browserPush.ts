/*
 * Joins the browser's notifications, its service worker and a source of tokens into one Push. What
 * arrives comes from the worker through listen, and show goes back to the worker as an order
 * rather than making a notification here.
 */
import type { Sockets } from '../sockets/Sockets.ts'
import { whenUsed } from '../whenUsed.ts'
import type { Push } from './Push.ts'
import type { PushTokens } from './PushTokens.ts'
import type { PushToWindow, PushToWorker } from './workerMessages.ts'
import { workerReady } from './workerReady.ts'

const isDemo = import.meta.env.MODE !== 'production'

export function browserPush(sockets: Sockets, serverUrl: string): Push {
  const tokens = whenUsed<PushTokens>(async () => {
    if (__FIREBASE__) return (await import('./firebaseTokens.ts')).firebaseTokens(JSON.parse(__FIREBASE__))
    if (isDemo) return (await import('./standInTokens.ts')).standInTokens(sockets, serverUrl)
    throw new Error('This release has no settings for the phone service')
  })
  return {
    supported: async () => {
      const isAble = 'serviceWorker' in navigator && 'PushManager' in window && 'Notification' in window
      // Asks for the registration because `ready` would wait forever where no worker was ever
      // registered; here that gives false.
      return isAble && (isDemo || Boolean(__FIREBASE__)) && Boolean(await navigator.serviceWorker.getRegistration())
    },
    // A browser without notifications counts as one whose user refused.
    permission: async () => globalThis.Notification?.permission ?? 'denied',
    ask: () => Notification.requestPermission(),
    token: () => tokens.token(),
    deleteToken: () => tokens.deleteToken(),
    listen: async ({ onMessage, onTap }) => {
      navigator.serviceWorker?.addEventListener('message', ({ data, ports }: MessageEvent<PushToWindow>) => {
        if ('tap' in data) onTap()
        else if (onMessage) {
          // The worker shows what nobody has heard, as while the app starts.
          ports[0]?.postMessage('heard')
          // Only a listener with onMessage gets here; without one the worker gets no answer
          // either.
          onMessage(data.push, data.mayShow)
        }
      })
    },
    show: async (message) => {
      const order: PushToWorker = { show: message }
      ;(await workerReady()).active?.postMessage(order)
    },
    clear: async () => {
      const worker = await navigator.serviceWorker?.getRegistration()
      for (const notification of (await worker?.getNotifications()) ?? []) notification.close()
    },
  }
}
