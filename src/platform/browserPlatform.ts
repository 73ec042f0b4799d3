/*
 * Puts the browser's services together into one `Platform`. Some are made at once; others go to
 * `whenUsed` as a function that imports their module, so their code isn't loaded together with
 * this one. Secrets and boxes share one `PhoneStore`, and the device gets the same secrets and
 * locks that the platform hands out, which is why these are made before the object. The server's
 * address is worked out once and passed to whatever has to reach it.
 */
import { browserAwake } from './awake/browserAwake.ts'
import { browserBoxes } from './boxes/browserBoxes.ts'
import { browserClock } from './clock/browserClock.ts'
import { browserConnectivity } from './connectivity/browserConnectivity.ts'
import { browserDevice } from './device/browserDevice.ts'
import { browserFetch } from './fetch/browserFetch.ts'
import { browserHaptics } from './haptics/browserHaptics.ts'
import { browserLifecycle } from './lifecycle/browserLifecycle.ts'
import { browserLocks } from './locks/browserLocks.ts'
import type { Platform } from './Platform.ts'
import { browserPictureSize } from './pictures/browserPictureSize.ts'
import { browserPreferences } from './preferences/browserPreferences.ts'
import { browserSecrets } from './secrets/browserSecrets.ts'
import { browserLinks } from './share/browserLinks.ts'
import { browserSockets } from './sockets/browserSockets.ts'
import { PhoneStore } from './storage/PhoneStore.ts'
import { browserUpdates } from './updates/browserUpdates.ts'
import { whenUsed } from './whenUsed.ts'
import { browserWindows } from './windows/browserWindows.ts'

/** The phone as a browser gives it. Ask `missingServices` first. */
export function browserPlatform(): Platform {
  const store = new PhoneStore()
  const secrets = browserSecrets(store)
  const locks = browserLocks()
  // A falsy `__SERVER_URL__` means the server is where the page came from. Slashes at the end go,
  // because paths are appended with their own: otherwise `/api/app/version-check` would be asked
  // for as `//api/app/version-check`.
  const defaultServerUrl = (__SERVER_URL__ || location.origin).replace(/\/+$/, '')
  return {
    preferences: browserPreferences(),
    windowMemory: browserPreferences('sessionStorage'),
    secrets,
    boxes: browserBoxes(store),
    files: whenUsed(async () => (await import('./files/browserFiles.ts')).browserFiles()),
    database: whenUsed(async () => (await import('./database/browserDatabases.ts')).browserDatabases()),
    camera: whenUsed(async () => (await import('./camera/browserCamera.ts')).browserCamera()),
    calls: whenUsed(async () => (await import('./calls/browserCalls.ts')).browserCalls),
    awake: browserAwake,
    qrScanner: whenUsed(async () => (await import('./qrScanner/browserQrScanner.ts')).browserQrScanner()),
    pdf: whenUsed(async () => (await import('./pdf/browserPdf.ts')).browserPdf()),
    pictureSize: browserPictureSize,
    textReader: whenUsed(async () => (await import('./ocr/browserTextReader.ts')).browserTextReader()),
    locks,
    windows: browserWindows(),
    fetch: browserFetch,
    sockets: browserSockets,
    connectivity: browserConnectivity(defaultServerUrl, browserFetch),
    lifecycle: browserLifecycle(),
    clock: browserClock(),
    haptics: browserHaptics(),
    device: browserDevice(secrets, locks),
    share: whenUsed(async () => (await import('./share/browserShare.ts')).browserShare),
    links: browserLinks,
    // A plain function can import inside its own call, without `whenUsed`. The browser keeps a
    // loaded module, so a second print doesn't fetch it again.
    print: async (file) => (await import('./print/browserPrint.ts')).browserPrint(file),
    screenPicture: whenUsed(async () => (await import('./screenPicture/browserScreenPicture.ts')).browserScreenPicture),
    // Imports on the first call too, and gives the sign-in the same fetch and server address that
    // the connectivity check uses.
    phoneSignIn: async (name) => {
      const { browserPhoneSignIn } = await import('./phoneSignIn/browserPhoneSignIn.ts')
      return browserPhoneSignIn(browserFetch, defaultServerUrl, name)
    },
    push: whenUsed(async () => (await import('./push/browserPush.ts')).browserPush(browserSockets, defaultServerUrl)),
    telemetry: whenUsed(async () => {
      // The test comes before `JSON.parse`, which would throw on an empty text. Only the chosen
      // module is imported, so without a configuration the Firebase one isn't loaded.
      if (!__FIREBASE__) return (await import('./telemetry/silentTelemetry.ts')).silentTelemetry
      return (await import('./telemetry/firebaseTelemetry.ts')).firebaseTelemetry(JSON.parse(__FIREBASE__))
    }),
    updates: browserUpdates(),
    defaultServerUrl,
  }
}
