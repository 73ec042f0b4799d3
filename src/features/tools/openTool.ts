import type { App } from '#core/App.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { ToolDoors } from './ToolDoors.ts'
import type { ToolId } from './tools.ts'

/** Ends when the user is back, or when he has been told that it can't be opened. */
export async function openTool(app: App, tool: ToolId, isAgain = false): Promise<void> {
  try {
    await (await app.get(ToolDoors).fetch())[tool](app)
  } catch (error) {
    AppLogger.error(`The tool "${tool}" could not be opened`, error)
    const { connectivity, updates } = app.platform
    const common = app.get(Bhasha).of(commonTexts)
    if (connectivity.kind === 'none') return snack(common.noInternet, { tone: 'error' })
    if (isAgain) void updates.leaveOldBuild()
    const action = { label: common.tryAgain, onTap: () => void openTool(app, tool, true) }
    snack(common.couldNotLoad, { tone: 'error', ms: 10_000, action })
  }
}
