/*
 * Opens a tool, or a correction of a sheet or of cash, and turns a failure into a message. The
 * three exported functions differ only in the place they call; all go through enter, which fetches
 * the places from ToolDoors, runs the chosen one and waits for it. Callers therefore get no
 * rejection from a failed load.
 */
import type { App } from '#core/App.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { type CashHolder, ToolDoors, type ToolPlaces } from './ToolDoors.ts'
import type { ToolId } from './tools.ts'

export const openTool = (app: App, tool: ToolId | 'accounts'): Promise<void> =>
  enter(app, tool, (places) => places[tool](app))

export const correctSheet = (app: App, id: string): Promise<void> =>
  enter(app, 'correctSheet', (places) => places.correctSheet(app, id))

export const correctCash = (app: App, holder: CashHolder): Promise<void> =>
  enter(app, 'correctCash', (places) => places.correctCash(app, holder))

/** Ends when the user is back, or when he has been told that it can't be opened. */
async function enter(
  app: App,
  name: keyof ToolPlaces,
  go: (places: ToolPlaces) => Promise<unknown>,
  isAgain = false,
): Promise<void> {
  try {
    // Both awaits belong inside the try: the first fails when the places don't load, the second
    // when the tool itself does.
    await go(await app.get(ToolDoors).fetch())
  } catch (error) {
    AppLogger.error(`The tool "${name}" could not be opened`, error)
    const { connectivity, updates } = app.platform
    const common = app.get(Bhasha).of(commonTexts)
    // Being offline is checked first, so it offers no retry and never reaches the step that leaves
    // the old build.
    if (connectivity.kind === 'none') return snack(common.noInternet, { tone: 'error' })
    if (isAgain) void updates.leaveOldBuild()
    // The retry passes true, so a second failure with a connection also calls leaveOldBuild before
    // the message appears again.
    const action = { label: common.tryAgain, onTap: () => void enter(app, name, go, true) }
    snack(common.couldNotLoad, { tone: 'error', ms: 10_000, action })
  }
}
