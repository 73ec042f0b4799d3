/*
 * Passes the app's events, screens, users and crashes on to Firebase Analytics through one
 * Firebase app with a name of its own, and starts Firebase's timing only when asked.
 */
import { initializeAnalytics, logEvent, setUserId, setUserProperties } from '@firebase/analytics'
import { type FirebaseOptions, getApps, initializeApp } from '@firebase/app'
import { initializePerformance } from '@firebase/performance'
import type { Telemetry } from './Telemetry.ts'

const NAME = 'telemetry'

export function firebaseTelemetry(settings: FirebaseOptions): Telemetry {
  // An app of this name that already exists is used again, and `settings` is then ignored: to
  // initialize the name anew with other settings would throw.
  const app = getApps().find(({ name }) => name === NAME) ?? initializeApp(settings, NAME)
  // By itself it would tell the addresses of pages, and those name groups and sales.
  const config = { send_page_view: false, page_location: location.origin, page_title: 'Brevanto' }
  const analytics = initializeAnalytics(app, { config })
  return {
    event: async (name, fields) => logEvent(analytics, name, { ...fields }),
    screen: async (name) => logEvent(analytics, 'screen_view', { firebase_screen: name, firebase_screen_class: name }),
    // Analytics wants null, not undefined, to forget the user.
    user: async (id) => setUserId(analytics, id ?? null),
    property: async (name, value) => setUserProperties(analytics, { [name]: value }),
    crash: async (text) => logEvent(analytics, 'exception', { description: text, fatal: true }),
    timeCalls: async () => void initializePerformance(app),
  }
}
