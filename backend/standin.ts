import { People } from './people/People.ts'
import { serveWorld } from './server.ts'

const port = Number(process.env.PORT || 8080)
const folder = process.env.BREVANTO_APP

try {
  const { world, url } = await serveWorld({ port, print: console.log, ...(folder ? { folder } : {}) })
  const people = world.get(People).all.map((person) => `  ${person.phone}  ${person.role}, ${person.firstName}`)
  console.log(`\nBrevanto with its demo shop: ${url}\n\nWho can sign in:\n${people.join('\n')}`)
  console.log('Any other ten-digit number opens a new account. Codes appear here as they are sent.\n')
} catch (error) {
  console.error(whyNotServed(error as NodeJS.ErrnoException))
  process.exitCode = 1
}

function whyNotServed(error: NodeJS.ErrnoException): string {
  if (error.code === 'EADDRINUSE') return `Port ${port} is taken. Choose another one: PORT=${port + 1} npm start`
  if (error.code === 'EACCES') return `Port ${port} needs more rights. Choose one above 1023: PORT=8080 npm start`
  return String(error.stack)
}
