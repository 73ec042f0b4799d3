import type { App } from '#core/App.ts'
import { MANAGER, signIn, testApp } from '#core/testApp.ts'
import { testConnectivity } from '#platform/connectivity/testConnectivity.ts'
import { testFiles } from '#platform/files/testFiles.ts'
import { ChatApi } from './ChatApi.ts'
import { ChatOutbox } from './ChatOutbox.ts'
import { listGroups } from './groupCalls.ts'

/** The lively one of the first shop. In the list its place follows the hour, as each group's does. */
export async function salesGroup(app: App) {
  const { value: groups } = await listGroups(app.get(ChatApi))
  return groups!.find(({ name }) => name === 'Balaji Wines Main Road')!
}

/** A phone on which somebody writes into the first shop's sales group. */
export async function shop(phone = MANAGER, given: Parameters<typeof testApp>[0] = {}) {
  const connectivity = testConnectivity()
  const files = testFiles()
  const tools = testApp({ connectivity, files, ...given })
  await signIn(tools, phone)
  const groups = (await listGroups(tools.app.get(ChatApi))).value!
  const groupId = groups.find(({ name }) => name === 'Balaji Wines Main Road')!.id
  /** What the server holds of it since the start. */
  const stored = async () => {
    const { chat } = tools.world.holds() as {
      chat: { id: string; messages: { body: string; attachments: object[] }[] }[]
    }
    return chat.find(({ id }) => id === groupId)!.messages
  }
  const bodies = async () => (await stored()).map(({ body }) => body)
  const waiting = (app: App = tools.app) =>
    app
      .get(ChatOutbox)
      .waiting(groupId)
      .map(({ body, state }) => `${body} ${state}`)
  const write = (body: string, app: App = tools.app) => app.get(ChatOutbox).enqueue({ groupId, body })
  return { ...tools, connectivity, files, groups, groupId, stored, bodies, waiting, write }
}

export const page = (name = 'page.jpg') => new File([new Uint8Array([0xff, 0xd8, 0xff, 1, 2, 3])], name)
