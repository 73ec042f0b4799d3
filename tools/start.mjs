import { buildDemo } from './build.mjs'
import { port, portTrouble } from './port.mjs'
import { install, run, stop } from './project.mjs'

/** Not where the release lies. */
const folder = '.cache/demo'
/**
 * Asked first, so that trouble with the port shows before installing and building.
 */
const trouble = await portTrouble()
if (trouble) stop(trouble)
install()
if (!(await buildDemo(folder))) stop('The app could not be built. The lines above say why.')
process.exitCode = await run('node', ['backend/standin.ts'], { env: { PORT: String(port), BREVANTO_APP: folder } })
