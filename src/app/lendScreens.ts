import type { App } from '#core/App.ts'
import { ToolDoors } from '#features/tools/ToolDoors.ts'
import { fillPhotoScreens } from '#kit/photos/fillPhotoScreens.ts'

/** To those who need a screen and may not reach it themselves. */
export function lendScreens(app: App): void {
  fillPhotoScreens(app)
  app.get(ToolDoors).lend(async () => (await import('./classicDoors.ts')).toolPlaces)
}
