import { App } from '#core/App.ts'
import { ChatApi } from '#data/chat/chat/ChatApi.ts'
import type { ChatGroup } from '#data/chat/chat/ChatGroup.ts'
import { listGroups } from '#data/chat/chat/groupCalls.ts'
import { browserPlatform } from '#platform/browserPlatform.ts'
import { testConnectivity } from '#platform/connectivity/testConnectivity.ts'
import type { Platform } from '#platform/Platform.ts'

/** The app with the session of this phone. The piece says when there is a network. */
export function benchApp(given: Partial<Platform> = {}) {
  const connectivity = testConnectivity()
  connectivity.kind = 'none'
  return { app: new App({ ...browserPlatform(), connectivity, ...given }), connectivity }
}

/** The one with ten thousand messages. */
export async function longGroup(app: App): Promise<ChatGroup> {
  const { value = [], status } = await listGroups(app.get(ChatApi))
  const group = value.find(({ lastSeq }) => lastSeq >= 10_000)
  if (!group) throw new Error(`The long group isn't there (${status})`)
  return group
}
