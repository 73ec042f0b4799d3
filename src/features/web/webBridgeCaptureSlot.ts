import type { App } from '#core/App.ts'
import type { JsonObject } from '#core/json/JsonFields.ts'

/** Photographs pages for a web page, and answers the paths of their files. Without it there are none. */
export const webBridgeCaptureSlot: { capture: (app: App, wishes: JsonObject) => Promise<readonly string[]> } = {
  capture: async () => [],
}
