/*
 * Starts the server as the environment says and prints its address and who can sign in. If a file
 * for sessions is named, they are taken back from it at the start and written to it on SIGTERM.
 */
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { People } from './people/People.ts'
import { Sessions } from './people/Sessions.ts'
import { serveWorld } from './server.ts'

const { PORT, BREVANTO_APP: folder, BREVANTO_SHOWN_URL: shownUrl, BREVANTO_SESSIONS: kept } = process.env
const { world, url } = await serveWorld({
  port: Number(PORT || 8080),
  print: console.log,
  ...(folder && { folder }),
  ...(shownUrl && { shownUrl }),
})
if (kept) {
  if (existsSync(kept)) world.get(Sessions).takeBack(readFileSync(kept, 'utf8'))
  // A handler of its own stops Node from ending on SIGTERM, hence the exit, which comes after the
  // synchronous write.
  process.once('SIGTERM', () => {
    writeFileSync(kept, world.get(Sessions).kept(), { mode: 0o600 })
    process.exit()
  })
}
const people = world
  .get(People)
  .all.map((person) => `  ${person.phone}  ${person.isActive ? '' : 'former '}${person.role}, ${person.firstName}`)

console.log(`
Brevanto with its demo shop: ${shownUrl ?? url}

Who can sign in:
${people.join('\n')}
Any other Indian mobile number opens a new account. Codes appear here as they are sent.
`)
