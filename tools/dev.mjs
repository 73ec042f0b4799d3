import { join } from 'node:path'
import { freePort, port, portTrouble } from './port.mjs'
import { install, root, run, stop } from './project.mjs'

const trouble = await portTrouble()
if (trouble) stop(trouble)
install()
const standIn = String(await freePort())
const page = process.argv.includes('--gallery') ? ['--open', '/gallery.html'] : []
const servers = [
  run('node', ['--watch', '--watch-preserve-output', 'backend/standin.ts'], {
    env: {
      PORT: standIn,
      BREVANTO_SHOWN_URL: `http://localhost:${port}`,
      // Each saved line of it starts it anew, and would sign everybody out.
      BREVANTO_SESSIONS: join(root, '.cache', 'dev-sessions.json'),
    },
  }),
  run('vite', ['--port', String(port), '--strictPort', ...page], {
    env: { BREVANTO_STANDIN: `http://127.0.0.1:${standIn}` },
  }),
]
// One without the other is of no use.
process.exitCode = await Promise.race(servers)
process.kill(process.pid, 'SIGTERM')
