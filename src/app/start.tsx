import { reaction, when } from 'mobx'
import { createRoot, type Root as Place } from 'react-dom/client'
import { App } from '#core/App.ts'
import { painted } from '#core/async/painted.ts'
import { PuraniAppSafai } from '#core/session/PuraniAppSafai.ts'
import { Button } from '#kit/controls/Button.tsx'
import { CatchFaults } from '#kit/stack/CatchFaults.tsx'
import { AppProvider } from '#l10n/AppProvider.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { BhashaProvider } from '#l10n/BhashaProvider.ts'
import { normaliseLanguageName } from '#l10n/languageName.ts'
import { browserPlatform } from '#platform/browserPlatform.ts'
import { missingServices } from '#platform/missingServices.ts'
import type { Platform } from '#platform/Platform.ts'
import { listenForErrors, viewErrors } from './errorHooks.ts'
import { firstPage } from './firstLook.ts'
import { leaveSplash } from './leaveSplash.ts'
import { Notice } from './Notice.tsx'
import { Root } from './Root.tsx'
import { Router } from './Router.ts'
import { runSteps } from './runSteps.ts'
import { StartFault, type StartFaultKind } from './StartFault.tsx'
import { leftovers, startSteps } from './slots.ts'
import { mark, startMarks } from './startMarks.ts'
import { startSignedIn } from './startSignedIn.ts'

const LONGEST_STORAGE_MS = 20_000

/** From the opened page to the first screen. Only a phone that can keep nothing stops it. */
export async function start() {
  // Asked for by the page's first file, the build would no longer join what a first visit loads: 1.3 s on a slow line.
  if (!('union' in Set.prototype)) await import('#platform/olderBrowser.ts')
  listenForErrors()
  // A page that the browser has kept while away didn't hear who has signed out meanwhile.
  addEventListener('pageshow', ({ persisted }) => persisted && location.reload())
  const root = createRoot(document.getElementById('root')!, viewErrors)
  const app = new App(browserPlatform())
  if (missingServices().length > 0) return showFault(app, root, isSecureContext ? 'browserTooOld' : 'insecureAddress')
  if (!(await canStore(app.platform))) return showFault(app, root, 'storageBlocked')
  mark('storage')
  await app.get(PuraniAppSafai).cleanUp(leftovers)
  mark('old_app_cleanup')
  await runSteps(app, startSteps.before)
  try {
    await app.get(BhashaProvider).start()
  } catch (error) {
    console.error(error)
    return root.render(<NoTexts />)
  }
  const router = app.get(Router)
  router.start()
  startSignedIn(app)
  reaction(
    () => router.path === '/splash',
    (isSplash) => isSplash && void leaveSplash(app, performance.now()),
    { fireImmediately: true },
  )
  mark('before_run_app')
  root.render(
    <AppProvider app={app}>
      <CatchFaults fallback={() => <StartFault kind="broken" />}>
        <Root />
      </CatchFaults>
    </AppProvider>,
  )
  await painted()
  mark('first_frame')
  // On a slow line the rest would hold up the page that follows the splash.
  await when(() => router.path !== '/splash')
  await painted()
  await afterFirstPage(app)
}

async function afterFirstPage(app: App) {
  const marks = { ...startMarks }
  console.info(`BV_STARTUP ${JSON.stringify(marks)}`)
  await firstPage(app)
  const log = async () => {
    const { RingLog } = await import('#core/logging/RingLog.ts')
    void app.get(RingLog).ensureInit()
    app.get(RingLog).add('startup', marks)
  }
  await runSteps(app, [{ name: 'log of the start', run: log }, ...startSteps.after])
}

async function canStore({ preferences, boxes, clock }: Platform): Promise<boolean> {
  try {
    preferences.keys()
    // A browser whose storage has got stuck never answers, and the splash would stay for ever.
    return await Promise.race([
      boxes
        .open('start')
        .keys()
        .then(() => true),
      clock.wait(LONGEST_STORAGE_MS).then(() => false),
    ])
  } catch (error) {
    console.error(error)
    return false
  }
}

/** The line was lost between the app and its texts, so this one can't come from them. */
const NoTexts = () => (
  <Notice title="No connection. Brevanto could not be loaded.">
    <Button label="Try again" onTap={() => location.reload()} />
  </Notice>
)

/** Nothing that the user chose can be read here, so the phone's own language decides. */
async function showFault(app: App, root: Place, kind: StartFaultKind) {
  const language = normaliseLanguageName(navigator.language) ?? 'en'
  await app.get(Bhasha).change(language)
  root.render(
    <AppProvider app={app}>
      <StartFault kind={kind} />
    </AppProvider>,
  )
}
