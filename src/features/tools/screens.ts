import type { App } from '#core/App.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'
import type { CashHolder } from './ToolDoors.ts'
import type { ToolId } from './tools.ts'

/** Everything that only the classic interface can do, in one list. */
export const toolsScreen = defineScreen(() => import(`./ToolsScreen.tsx`))

/** One of them, from wherever a page needs it. */
export const openTool = async (app: App, tool: ToolId): Promise<void> =>
  (await import(`./openTool.ts`)).openTool(app, tool)

/** Any row of a sale sheet that waits. */
export const correctSheet = async (app: App, id: string): Promise<void> =>
  (await import(`./openTool.ts`)).correctSheet(app, id)

/** What somebody holds in cash. */
export const correctCash = async (app: App, holder: CashHolder): Promise<void> =>
  (await import(`./openTool.ts`)).correctCash(app, holder)

/** For whoever names the list, or one of them. */
export { toolTexts } from './texts/index.ts'
