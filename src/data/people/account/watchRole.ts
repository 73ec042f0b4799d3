import type { App } from '#core/App.ts'
import { SingleFlight } from '#core/async/SingleFlight.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { ChatGroupsController } from '#data/chat/chat/ChatGroupsController.ts'
import { membersOf } from './followRole.ts'

/** Asks for his role now, and again whenever the server has refused him something: he may have another one since. */
export function watchRole(app: App): Promise<void> {
  const chats = app.get(ChatGroupsController)
  const flights = new SingleFlight<string, void>()
  const ask = () =>
    flights.run('role', async () => {
      await chats.refresh()
      for (const { id } of chats.groups) {
        const { value, status } = await membersOf(app, id)
        // With his old role he may have left that very group.
        if (value || status !== 403) return
      }
    })
  const end = app.get(ServerTransport).observe(() => (reply) => {
    if (reply.answered && reply.status === 403) void ask()
  })
  const endAll = app.session.onChange(() => {
    end()
    endAll()
  })
  return ask()
}
