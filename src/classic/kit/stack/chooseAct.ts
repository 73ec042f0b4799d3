import type { App } from '#core/App.ts'
import { type Choices, choose } from '#kit/stack/choose.tsx'
import { DOUBLE_TAP_MS } from '#kit/touch/useStill.ts'

/**
 * A menu with an entry that acts at once, `acting`. A second tap on what opens the menu may meet that entry, which comes to
 * stand under the finger: then the menu opens again, and nothing has happened.
 */
export async function chooseAct<T>(app: App, acting: T, choices: Choices<T>): Promise<T | undefined> {
  const { clock } = app.platform
  const openedAt = clock.now().getTime()
  const picked = await choose(choices)
  const isMeant = picked !== acting || clock.now().getTime() - openedAt >= DOUBLE_TAP_MS
  // By then he has seen it. Whoever is quick would be asked again and again.
  return isMeant ? picked : choose(choices)
}
