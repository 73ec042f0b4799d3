import { People } from './people/People.ts'
import { serveWorld } from './server.ts'

const { PORT, BREVANTO_APP: folder, BREVANTO_SHOWN_URL: shownUrl } = process.env
const { world, url } = await serveWorld({
  port: Number(PORT || 8080),
  print: console.log,
  ...(folder && { folder }),
  ...(shownUrl && { shownUrl }),
})
const people = world.get(People).all.map((person) => `  ${person.phone}  ${person.role}, ${person.firstName}`)

console.log(`
Brevanto with its demo shop: ${shownUrl ?? url}

Who can sign in:
${people.join('\n')}
Any other ten-digit number opens a new account. Codes appear here as they are sent.
`)
