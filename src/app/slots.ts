import type { ComponentType } from 'react'
import type { App } from '#core/App.ts'
import { painted } from '#core/async/painted.ts'
import { untouched } from '#core/async/untouched.ts'
import type { VersionCheckResult } from '#core/update/AppVersionConfig.ts'
import { TAPPED_CALL } from '#data/chat/push/pushBox.ts'
import { dropShare } from '#data/chat/share-in/pendingShare.ts'
import { OngoingCall } from '#features/chat/calls/screens.ts'
import { layerView } from '#kit/stack/layerView.ts'
import { lendQuestion } from '#kit/written/lendQuestion.ts'
import type { Platform } from '#platform/Platform.ts'
import { firstLook } from './firstLook.ts'
import { watchShares } from './watchShares.ts'

/** `name` is its mark in the times of a start. A step that fails stops nothing. */
export interface StartStep {
  readonly name: string
  run(app: App): unknown
}

/**
 * What other work adds to the start, in this order. `before` the first screen each is waited for, so nothing heavy;
 * `after` it, load the rest: `{ name: 'logging', run: async (app) => (await import('…')).start(app) }`.
 */
export const startSteps: Readonly<Record<'before' | 'after', readonly StartStep[]>> = {
  before: [
    { name: 'shares of others', run: (app) => app.session.onOtherUser(() => dropShare(app.platform)) },
    { name: 'question of doubles', run: lendQuestion },
  ],
  after: [
    { name: 'layers', run: () => layerView.load() },
    { name: 'lent screens', run: async (app) => (await import('./lendScreens.ts')).lendScreens(app) },
    {
      name: 'logging',
      run: async (app) => {
        await unhurried(app)
        errorListeners.push(await (await import('./startLogging.ts')).startLogging(app))
      },
    },
    { name: 'copies', run: keepOnlyOwnCopies },
    {
      name: 'last sign-out',
      run: async (app) => app.get((await import('#data/people/account/LogoutService.ts')).LogoutService).tellRest(),
    },
  ],
}

/** Run once for each session, when its first page is on the screen. Each ends by itself through `session.onChange`. */
export const signedInSteps: readonly StartStep[] = [
  {
    name: 'answered call',
    // The other one waits: he doesn't care how the home looks.
    run: async (app) => (await app.platform.boxes.open('push').get(TAPPED_CALL)) && startCalls(app),
  },
  // Its user waits for it. When nothing was shared, nothing of it loads.
  { name: 'shared files', run: watchShares },
  { name: 'first look', run: firstLook },
  {
    name: 'role',
    // Nobody waits for it, and without a network its answer is long in coming.
    run: async (app) => void (await import('#data/people/account/watchRole.ts')).watchRole(app),
  },
  { name: 'messages', run: async (app) => app.get((await import('#data/chat/chat/ChatOutbox.ts')).ChatOutbox).open() },
  {
    name: 'missing letters',
    run: async () => (await import('#kit/theme/missingLetters.ts')).addMissingLetters(),
  },
  { name: 'calls', run: startCalls },
  { name: 'app', run: (app) => app.platform.updates.keepApp() },
  {
    name: 'push',
    run: async (app) => (await import('./startPush.ts')).startPush(app, () => unhurried(app)),
  },
  {
    name: 'left behind',
    run: async (app) => {
      await unhurried(app)
      await (await import('#features/people/account/dropLeftBehind.ts')).dropLeftBehind(app)
    },
  },
]

/** Also with nobody signed in: a session may end before the page has loaded what would delete its copies. */
async function keepOnlyOwnCopies(app: App): Promise<void> {
  const { KeptAnswers } = await import('#core/server/KeptAnswers.ts')
  const { PhotoDiskCache } = await import('#core/photos/PhotoDiskCache.ts')
  const { OwnMemory } = await import('#core/preferences/OwnMemory.ts')
  const keepOnlyOwn = () => {
    void app.get(KeptAnswers).keepOnlyOwn()
    void app.get(PhotoDiskCache).keepOnlyOwn()
    app.get(OwnMemory).keepOnlyOwn()
  }
  app.session.onChange(keepOnlyOwn)
  keepOnlyOwn()
}

async function startCalls(app: App): Promise<void> {
  await (await import('#features/chat/calls/startCalls.ts')).startCalls(app)
}

/**
 * For what nobody waits for: the line and the processor belong to the first page's own data first, and then to whatever
 * is tapped. Only in a last step.
 */
async function unhurried({ platform: { clock } }: App): Promise<void> {
  await clock.wait(1000)
  await untouched(clock, 2000)
}

/**
 * Over whatever is open, and to be tapped there, as a strip while somebody talks. A piece that has nothing to show is
 * empty. It is drawn anew with each page that opens or closes, so what it knows lies elsewhere. What covers everything
 * once, as a call that comes in, is a page: `open` it.
 */
export const topPieces: Readonly<Record<string, ComponentType>> = { call: OngoingCall }

/** Asked at each start, beside the stored session. */
export async function versionCheck(app: App): Promise<VersionCheckResult> {
  // The first picture needs the line for itself.
  await painted()
  const { Configuration } = await import('./Configuration.tsx')
  return app.get(Configuration).check()
}

/** Called when the home is open and a newer version could be had. */
export async function offerSoftUpdate(app: App): Promise<void> {
  const { AppVersionService } = await import('#core/update/AppVersionService.ts')
  app.get(AppVersionService).showSoftUpdateIfNeeded()
}

export type ErrorListener = (error: unknown, caughtIn: 'page' | 'view') => void
/** Hears errors that nothing else has caught. */
export const errorListeners: ErrorListener[] = []

/** Drops what an earlier installation, of another server, may have left: a share that waits, the phone's push token. */
export const leftovers: Readonly<Record<'share' | 'fcm', (phone: Platform) => Promise<unknown>>> = {
  share: dropShare,
  fcm: async () => (await import('#platform/push/dropSubscription.ts')).dropSubscription(),
}
