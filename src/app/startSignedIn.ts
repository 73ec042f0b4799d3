import { reaction } from 'mobx'
import type { App } from '#core/App.ts'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { Router } from './Router.ts'
import { runSteps } from './runSteps.ts'
import { signedInSteps } from './slots.ts'
import { appTexts } from './texts/index.ts'

/** Starts, once for each session, what runs while somebody is signed in. */
export function startSignedIn(app: App) {
  const router = app.get(Router)
  // The server may end a session before these steps have run; its notifications would stay on the screen.
  app.session.onExpired(async () => app.get((await import('#data/chat/push/FCMService.ts')).FCMService).silence())
  app.session.onNotStored(() => {
    snack(app.get(Bhasha).of(appTexts).phoneIsFull, { tone: 'warning', stays: true })
  })
  reaction(
    () => (router.isAtWork ? router.generation : undefined),
    (session) => {
      if (session === undefined) return
      // Or the browser may throw unsent work away when the phone runs out of room.
      void navigator.storage?.persist?.()
      void runSteps(app, signedInSteps, () => app.session.generation === session)
    },
  )
}
