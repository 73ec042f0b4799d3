import { autorun, when } from 'mobx'
import { ChatGroupController } from '#data/chat/chat/ChatGroupController.ts'
import { browserSockets } from '#platform/sockets/browserSockets.ts'
import type { Sockets } from '#platform/sockets/Sockets.ts'
import { benchApp, longGroup } from './benchChat.ts'

const MESSAGES = 30

/** Milliseconds that each new message takes from the line to whoever shows the list, with ten thousand held. */
export default async function applyMessage(): Promise<number[]> {
  const times: number[] = []
  const sockets: Sockets = {
    open: (address, listener) =>
      browserSockets.open(address, {
        ...listener,
        onMessage: (text) => {
          const start = performance.now()
          listener.onMessage(text)
          // Other traffic passes through here too. The quote before the word finds only a body
          // that begins with it.
          if (text.includes('"Timed ')) times.push(performance.now() - start)
        },
      }),
  }
  const { app } = benchApp({ sockets })
  const group = await longGroup(app)
  const chat = new ChatGroupController(app, group)
  await chat.start()
  // Goes on until there is nothing older to load; the next line makes sure that the list is really
  // full.
  while (await chat.loadOlder()) {}
  if (chat.visibleMessages.length < group.lastSeq) throw new Error('Some messages are missing')
  let shown = 0
  // Stands in for a list on the screen: as long as it runs, `visibleMessages` is observed and
  // worked out anew with each change.
  const stop = autorun(() => {
    shown = chat.visibleMessages.length
  })
  await when(() => chat.connected)
  for (let index = 0; index < MESSAGES; index++) {
    const before = shown
    const message = { group_id: group.id, from: '9000000001', body: `Timed ${index}` }
    await fetch('/standin/message', { method: 'POST', body: JSON.stringify(message) })
    // The next message waits until this one is shown, so no two are handled together. The 5 ms
    // pauses don't enter the times.
    while (shown === before) await new Promise((done) => setTimeout(done, 5))
  }
  stop()
  chat.dispose()
  return times
}
