import { expect, test } from 'vitest'
import { Sessions } from './people/Sessions.ts'
import { serveWorld } from './server.ts'
import { testPhone } from './testPhone.ts'
import { World } from './World.ts'

test('sockets speak through the port, and those without a token never open', async () => {
  const world = new World()
  world.onSocket('/talk', (socket) => {
    const { person } = world.get(Sessions).withToken(socket.url.searchParams.get('token'))
    socket.send({ hello: person.firstName })
    socket.onText((text) => socket.send(text.toUpperCase()))
  })
  const phone = testPhone(world)
  await phone.signIn('9000000003')
  const server = await serveWorld({ world })
  const heard: string[] = []
  const open = (token = '') => {
    const socket = new WebSocket(`ws://localhost:${server.port}/talk?token=${token}`)
    socket.onopen = () => socket.send('one')
    socket.onmessage = ({ data }) => heard.push(data)
    socket.onclose = () => heard.push('closed')
  }
  open()
  await expect.poll(() => heard.splice(0)).toEqual(['closed'])
  open(phone.token)
  await expect.poll(() => heard).toEqual(['{"hello":"Vikram"}', 'ONE'])
  await fetch(`${server.url}/standin/sockets/close`, { method: 'POST' })
  await expect.poll(() => heard.slice(2)).toEqual(['closed'])
  await server.close()
})
