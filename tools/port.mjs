import { createServer } from 'node:net'

/** The port to serve on: PORT, else 8080. */
export const port = Number(process.env.PORT || 8080)

/** Why nothing can be served there, as a sentence that says what to do; undefined when all is well. */
export async function portTrouble(wanted = port) {
  if (!Number.isInteger(wanted) || wanted < 0 || wanted > 65_535) return `PORT is no port: ${process.env.PORT}`
  const server = createServer()
  const code = await new Promise((tried) => {
    server.once('error', (error) => tried(error.code))
    server.listen(wanted, '127.0.0.1', () => server.close(() => tried(undefined)))
  })
  if (code === 'EADDRINUSE') return `Port ${wanted} is taken. Choose another one: PORT=${wanted + 1} npm start`
  if (code === 'EACCES') return `Port ${wanted} needs more rights. Choose a higher one: PORT=8080 npm start`
  return code && `Port ${wanted} can't be used (${code}). Choose another one: PORT=8081 npm start`
}

export async function freePort() {
  const server = createServer()
  await new Promise((listening) => server.listen(0, '127.0.0.1', listening))
  const free = server.address().port
  await new Promise((closed) => server.close(closed))
  return free
}
