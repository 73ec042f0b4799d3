import { type FirebaseOptions, getApps, initializeApp } from '@firebase/app'
import { getMessaging, getToken } from '@firebase/messaging'
import { dropSubscription } from './dropSubscription.ts'
import type { PushTokens } from './PushTokens.ts'
import { workerReady } from './workerReady.ts'

const NAME = 'push'

/** Tokens of the phone service. Its settings may name the key of the web app as `vapidKey`. */
export function firebaseTokens(settings: FirebaseOptions & { vapidKey?: string }): PushTokens {
  const app = getApps().find(({ name }) => name === NAME) ?? initializeApp(settings, NAME)
  const { vapidKey } = settings
  return {
    token: async () => {
      const serviceWorkerRegistration = await workerReady()
      return getToken(getMessaging(app), { serviceWorkerRegistration, ...(vapidKey && { vapidKey }) })
    },
    // The service's own way asks its server first, and does nothing without a network.
    deleteToken: dropSubscription,
  }
}
