/*
 * Runs a real server and checks it from outside: which sockets open and what they hear, and
 * whether a page comes compressed. Each test closes its server at the end.
 */
import { mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { gzipSync } from 'node:zlib'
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
  // The socket without a token hears neither hello nor echo. splice(0) also empties the list for
  // the next socket.
  await expect.poll(() => heard.splice(0)).toEqual(['closed'])
  open(phone.token)
  // The hello is sent on connecting, so it comes before the answer to 'one'.
  await expect.poll(() => heard).toEqual(['{"hello":"Vikram"}', 'ONE'])
  await fetch(`${server.url}/standin/sockets/close`, { method: 'POST' })
  await expect.poll(() => heard.slice(2)).toEqual(['closed'])
  await server.close()
})

test('the app comes compressed to who takes that, and always as what it is', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'brevanto-app-'))
  // The two files hold different texts, so the answer tells which one was served.
  await writeFile(join(folder, 'index.html'), '<p>whole')
  await writeFile(join(folder, 'index.html.gz'), gzipSync('<p>small'))
  const server = await serveWorld({ folder })
  const ask = async (path: string, takes: string) => {
    // fetch unpacks gzip by itself, so text() gives readable words either way.
    const answer = await fetch(`${server.url}${path}`, { headers: { 'accept-encoding': takes } })
    const [encoding, type, vary] = ['content-encoding', 'content-type', 'vary'].map((name) => answer.headers.get(name))
    return [await answer.text(), encoding, type?.split(';')[0], vary]
  }
  // No file lies at /some/page; it gets index.html like the root.
  for (const path of ['/', '/some/page']) {
    expect(await ask(path, 'gzip, br')).toEqual(['<p>small', 'gzip', 'text/html', 'Accept-Encoding'])
    // Vary stands on the uncompressed answer too, so that a cache doesn't hand one form to a
    // client that asked for the other.
    expect(await ask(path, 'identity')).toEqual(['<p>whole', null, 'text/html', 'Accept-Encoding'])
  }
  await server.close()
  await rm(folder, { recursive: true })
})
