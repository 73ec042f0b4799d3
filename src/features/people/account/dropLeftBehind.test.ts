import { expect, test } from 'vitest'
import { ApiClient } from '#core/server/ApiClient.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { ChatOutbox } from '#data/chat/chat/ChatOutbox.ts'
import { KeptTrays } from '#data/papers/precheck/KeptTrays.ts'
import { testConnectivity } from '#platform/connectivity/testConnectivity.ts'
import { dropLeftBehind } from './dropLeftBehind.ts'

const DAY = 86_400_000

test('what a former colleague never got sent goes after half a year, and nobody else’s', async () => {
  const connectivity = testConnectivity()
  const phone = testApp({ connectivity })
  const { app, clock } = phone
  const files = async () => (await app.platform.files.list()).map(({ path }) => path.split('/').at(-1)).sort()
  const pass = (days: number) => clock.set(new Date(clock.now().getTime() + days * DAY))
  const start = async (number: string) => {
    connectivity.kind = 'wifi'
    await signIn(phone, number)
    await app.get(ApiClient).get('/api/shops')
    connectivity.kind = 'none'
    await dropLeftBehind(app)
  }
  const leave = async (name: string) => {
    const photo = new File(['photo'], `${name}.jpg`, { type: 'image/jpeg' })
    await app.platform.files.write(`tray/${name}.jpg`, photo)
    await app
      .get(KeptTrays)
      .open('group')
      .write([{ path: `tray/${name}.jpg` }])
    await app.platform.files.write(`sent/${name}-sent.jpg`, photo)
    await app.get(ChatOutbox).enqueue({ groupId: 'group', body: name, files: [`sent/${name}-sent.jpg`] })
  }
  await start('9000000006')
  await leave('gone')
  await start('9000000007')
  await leave('here')
  pass(170)
  await start('9000000007')
  await start('9000000003')
  expect(await files()).toHaveLength(4)

  // A phone whose date has jumped has heard no answer since.
  pass(4000)
  await dropLeftBehind(app)
  pass(-4000)
  expect(await files()).toHaveLength(4)

  pass(15)
  await start('9000000003')
  expect(await files()).toEqual(['here-sent.jpg', 'here.jpg'])
})
