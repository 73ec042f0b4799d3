import type { App } from '#core/App.ts'
import { AuthProvider } from '#data/account/AuthProvider.ts'
import { BlockingScreen } from './BlockingScreen.ts'
import { Router } from './Router.ts'
import { offerSoftUpdate, versionCheck } from './slots.ts'

const SPLASH_MS = 800
/** A slow server keeps nobody from his work; what it says later still counts. */
const CHECK_MS = 3000
const OFFER_AFTER_MS = 1000

/** From the splash to the home, or to the login when nobody is signed in. `seenMs`: how long it has been there. */
export async function leaveSplash(app: App, seenMs: number) {
  const { clock } = app.platform
  const router = app.get(Router)
  const check = checkVersion(app)
  await Promise.all([
    clock.wait(Math.max(0, SPLASH_MS - seenMs)),
    app.get(AuthProvider).restoreSession().catch(console.error),
    Promise.race([check, clock.wait(CHECK_MS)]),
  ])
  await app.get(BlockingScreen).gone()
  if (router.path !== '/splash') return
  router.go('/home')
  const offer = () => router.isAtWork && offerSoftUpdate(app)
  if ((await check) === 'softUpdateAvailable') clock.after(OFFER_AFTER_MS, offer)
}

async function checkVersion(app: App) {
  try {
    const { result, config } = await versionCheck(app)
    const isMaintenance = result === 'maintenanceMode'
    if (isMaintenance || result === 'forceUpdateRequired') app.get(BlockingScreen).show({ isMaintenance, config })
    return result
  } catch (error) {
    console.error(error)
    return 'checkFailed'
  }
}
