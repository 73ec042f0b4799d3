import type { App } from '#core/App.ts'
import { open } from '#kit/stack/open.tsx'
import { accountSheet } from './accountDoor.ts'

/** The sheet closes first, then what was chosen opens. `startChat` begins a new conversation. */
export async function openAccount(app: App, startChat?: () => unknown): Promise<void> {
  const chosen = await open(accountSheet, { startChat })
  if (chosen && app.session.owner) await chosen()
}
