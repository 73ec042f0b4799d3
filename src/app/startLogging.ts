/*
 * Ties the log and analytics to the running app: server calls, screens, sign-ins and sign-outs.
 * The log is initialised before anything is attached that writes to it. Screen and user are
 * followed by MobX reactions that fire at once, so the state found at the start is recorded too.
 * The listener handed back joins `errorListeners` through the start's 'logging' step.
 */
import { reaction } from 'mobx'
import type { App } from '#core/App.ts'
import { AnalyticsService } from '#core/analytics/AnalyticsService.ts'
import { isCollecting } from '#core/environment.ts'
import { callLog } from '#core/logging/callLog.ts'
import { LoggingService } from '#core/logging/LoggingService.ts'
import { PrivacyFilter } from '#core/logging/PrivacyFilter.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { localTime } from '#core/time/wireTime.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { LogoutService } from '#data/people/account/LogoutService.ts'
import { pageStack } from '#kit/stack/PageStack.ts'
import { Router } from './Router.ts'
import { routeOf } from './routes.ts'
import type { ErrorListener } from './slots.ts'

/** Writes down what happens from now on. Answers who has to hear of errors that nobody has caught. */
export async function startLogging(app: App): Promise<ErrorListener> {
  const log = app.get(LoggingService)
  await log.init()
  app.get(ServerTransport).observe(callLog(app))
  followScreens(app)
  followUser(app)
  return (error, caughtIn) => {
    const text = String(error)
    if (caughtIn === 'view') log.error('React', text, { library: 'react' }, error)
    else log.error('Unhandled', text, { type: 'unhandled_exception' }, error)
    // Telemetry gets only the filtered text. A report that fails is swallowed, or it would itself
    // become an unhandled rejection.
    if (isCollecting()) app.platform.telemetry.crash(PrivacyFilter.sanitizeMessage(text)).catch(() => {})
  }
}

/** Screens by their names: an address may hold the id of a person or a group. */
function followScreens(app: App) {
  const [log, analytics, router] = [app.get(LoggingService), app.get(AnalyticsService), app.get(Router)]
  // The top of the page stack goes before the route beneath it.
  reaction(
    () => pageStack.top?.name ?? routeOf(router.current.location)?.route.path ?? 'unknown',
    (to, from) => {
      analytics.trackScreenView(to)
      // On the first run `from` is undefined, so the first screen is tracked but is no navigation.
      if (from) log.logNavigation(from, to)
    },
    { fireImmediately: true },
  )
}

function followUser(app: App) {
  const [analytics, auth] = [app.get(AnalyticsService), app.get(AuthProvider)]
  const { clock } = app.platform
  const timestamp = () => localTime(clock.now())
  analytics.timeCalls()
  auth.onSignedIn((_user, method) => {
    analytics.trackEvent(method === 'firebase_register' ? 'sign_up' : 'login', { method, timestamp: timestamp() })
  })
  app.get(LogoutService).beforeLeaving(() => void analytics.trackEvent('logout', { timestamp: timestamp() }))
  reaction(
    () => auth.user,
    (user) => {
      analytics.setUserId(user?.id)
      // After a sign-out both become 'none', which replaces the former user's values; `||` does
      // the same for an empty string.
      analytics.setUserProperties({ role: user?.role || 'none', tenant_id: user?.tenantId || 'none' })
    },
    { fireImmediately: true },
  )
}
