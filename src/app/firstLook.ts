import type { App } from '#core/App.ts'
import { FirstLook } from '#core/FirstLook.ts'
import { homeScreen } from '#features/home/screens.ts'

/** Not every first page tells when it stands. */
const LONGEST_MS = 5000

/** Ends when the first page behind the sign-in has what it shows. */
export const firstLook = (app: App): Promise<void> =>
  Promise.race([app.get(FirstLook).over, app.platform.clock.wait(LONGEST_MS)])

/** Ends when the line is free for what nobody waits for. */
export async function firstPage(app: App): Promise<void> {
  if (app.session.owner) await firstLook(app)
  // While somebody types his number and waits for the code, the home comes. What fails is tried again when it opens.
  else await homeScreen.screen.load().catch(() => {})
  // The app's own letters may come now; see `firstVisit.ts`.
  delete document.documentElement.dataset.firstVisit
}
