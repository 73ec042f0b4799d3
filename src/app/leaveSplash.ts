import type { App } from '#core/App.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { BlockingScreen } from './BlockingScreen.ts'
import { Router } from './Router.ts'
import { routeOf } from './routes.ts'
import { offerSoftUpdate, versionCheck } from './slots.ts'

const SPLASH_MS = 800
/** A slow server keeps nobody from his work; what it says later still counts. */
const CHECK_MS = 3000
const OFFER_AFTER_MS = 1000

/** From the splash to the home, or to the login when nobody is signed in. `seenMs`: how long it has been there. */
export async function leaveSplash(app: App, seenMs: number) {
  const isSignedIn = app.session.owner !== undefined
  const next = loadNext(isSignedIn)
  const { clock } = app.platform
  const router = app.get(Router)
  const ask = () => versionCheck(app).catch(console.error)
  // Who isn't signed in has mostly just fetched the app. The code that checks its age would only hold him up.
  const check = isSignedIn ? ask() : undefined
  await Promise.all([
    clock.wait(Math.max(0, SPLASH_MS - seenMs)),
    app
      .get(AuthProvider)
      .restoreSession()
      .then(() => askForChats(app))
      .catch(console.error),
    Promise.race([check, clock.wait(CHECK_MS)]),
  ])
  await Promise.all([next, app.get(BlockingScreen).gone()])
  if (router.path !== '/splash') return
  router.go('/home')
  const offer = () => router.isAtWork && offerSoftUpdate(app)
  if ((await (check ?? ask())) === 'softUpdateAvailable') clock.after(OFFER_AFTER_MS, offer)
}

/** They are what the home shows first, and come while the splash is seen. Nobody waits for them here. */
async function askForChats(app: App) {
  if (app.session.owner === undefined) return
  const { ChatGroupsController } = await import('#data/chat/chat/ChatGroupsController.ts')
  void app.get(ChatGroupsController).refresh()
}

/** The page that follows comes while the splash is seen; what fails is tried again in its place. */
const loadNext = (isSignedIn: boolean) =>
  routeOf(isSignedIn ? '/home' : '/v2/login')!
    .route.screen.load()
    .catch(() => {})
