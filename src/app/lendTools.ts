import type { App } from '#core/App.ts'
import { ToolDoors } from '#features/tools/ToolDoors.ts'

/** The list of tools may not lead into the classic interface itself. */
export const lendTools = (app: App): void =>
  app.get(ToolDoors).lend(async () => (await import('./classicDoors.ts')).toolPlaces)
