/*
 * Builds a whole platform out of test doubles and fixed answers, so that code which needs a phone
 * runs without one. Each call makes new doubles, so two platforms share nothing unless the test
 * passes the same part to both. What is given is spread last and replaces the default of that
 * name, while the return type keeps the given part's own type, with its extra controls.
 */
import { testBoxes } from './boxes/testBoxes.ts'
import { testCalls } from './calls/testCalls.ts'
import { testCamera } from './camera/testCamera.ts'
import { testClock } from './clock/testClock.ts'
import { testConnectivity } from './connectivity/testConnectivity.ts'
import { testDatabases } from './database/testDatabases.ts'
import { testFiles } from './files/testFiles.ts'
import { testLifecycle } from './lifecycle/testLifecycle.ts'
import { testLocks } from './locks/testLocks.ts'
import { testTextReader } from './ocr/testTextReader.ts'
import type { Platform } from './Platform.ts'
import { testPhoneSignIn } from './phoneSignIn/testPhoneSignIn.ts'
import { testPreferences } from './preferences/testPreferences.ts'
import { testPush } from './push/testPush.ts'
import { testScreenPicture } from './screenPicture/testScreenPicture.ts'
import { testSecrets } from './secrets/testSecrets.ts'
import { silentTelemetry } from './telemetry/silentTelemetry.ts'
import { testUpdates } from './updates/testUpdates.ts'
import { testPhoneWindows } from './windows/testWindows.ts'

/** A phone in memory. Whatever a test wants to steer, it makes itself and passes in. */
export function testPlatform<Given extends Partial<Platform>>(given: Given = {} as Given): Platform & Given {
  // Settled before the rest, because the files take their time from it: a given clock steers them
  // too.
  const clock = given.clock ?? testClock()
  const silent = () => {}
  // Made once for each platform, so that every call of `phoneSignIn` below answers the same one.
  const phoneSignIn = testPhoneSignIn()
  return {
    preferences: testPreferences(),
    windowMemory: testPreferences(),
    secrets: testSecrets(),
    boxes: testBoxes(),
    files: testFiles(() => clock.now().getTime()),
    camera: testCamera(),
    calls: testCalls(),
    // The answer is the function that lets the screen sleep again, here one that does nothing.
    awake: () => silent,
    qrScanner: { read: async () => [] },
    pdf: { open: () => Promise.reject(new Error('This phone reads no PDF')) },
    pictureSize: async () => ({ width: 1, height: 1 }),
    textReader: testTextReader(),
    database: testDatabases(),
    locks: testLocks(),
    windows: testPhoneWindows()(),
    // A real fetch also rejects with a TypeError when it reaches no server, so callers take their
    // offline path.
    fetch: () => Promise.reject(new TypeError('This test has no server')),
    sockets: {
      open: (_address, listener) => {
        // Closes only after `open` has returned, so the caller already holds its socket when
        // `onClose` runs.
        queueMicrotask(() => listener.onClose())
        return { send: () => false, close: silent }
      },
    },
    connectivity: testConnectivity(),
    lifecycle: testLifecycle(),
    clock,
    haptics: { light: silent, medium: silent, heavy: silent, selection: silent },
    device: {
      appVersion: '2.2.83',
      appBuild: '2561',
      abiName: '',
      deviceId: async () => 'dev_1_1',
      info: async () => ({
        deviceId: 'dev_1_1',
        deviceName: 'Test phone',
        deviceType: 'mobile',
        osName: 'Android',
        osVersion: '14',
        appVersion: '2.2.83',
      }),
    },
    share: { share: async () => 'done', download: async () => 'done' },
    links: { open: () => true },
    print: async () => true,
    screenPicture: testScreenPicture(),
    phoneSignIn: async () => phoneSignIn,
    push: testPush(),
    telemetry: silentTelemetry,
    updates: testUpdates(),
    defaultServerUrl: 'http://localhost',
    ...given,
  }
}
