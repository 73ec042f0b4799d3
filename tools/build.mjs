import { createHash } from 'node:crypto'
import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { root, run } from './project.mjs'
import { standInKey } from './standInKey.mjs'

const SOURCES = [
  'src',
  'assets',
  'public',
  'build',
  'index.html',
  'vite.config.ts',
  'package.json',
  'package-lock.json',
]

/**
 * Builds the app for use with the stand-in, if the folder doesn't hold just that already. Answers false when it fails.
 * The mode "demo" brings the gallery with it; without, the app is cut into files as a release is.
 */
export async function buildDemo(folder, mode = 'demo') {
  const noted = join(root, folder, '.sources')
  const sources = sourcesNow()
  if (existsSync(noted) && readFileSync(noted, 'utf8') === sources) return true
  process.stdout.write('Building the app.')
  const goesOn = setInterval(() => process.stdout.write('.'), 2000)
  const args = ['build', '--mode', mode, '--outDir', folder, '--emptyOutDir', '--logLevel', 'error']
  // Tests say NODE_ENV=test, and would walk on another app than the one that is shipped.
  const code = await run('vite', args, { env: { NODE_ENV: 'production' } })
  clearInterval(goesOn)
  console.log()
  if (code !== 0) return false
  writeFileSync(noted, sources)
  return true
}

/** One mark for all that the build reads. By content: a fresh checkout has new times everywhere. */
function sourcesNow() {
  const hash = createHash('sha256')
  for (const [name, value] of Object.entries(process.env)) {
    if (/^(BREVANTO|VITE)_/.test(name)) hash.update(`${name}=${value}\0`)
  }
  hash.update(standInKey().public)
  for (const path of SOURCES.flatMap(filesIn)) hash.update(path).update(readFileSync(join(root, path)))
  return hash.digest('hex')
}

function filesIn(path) {
  const whole = join(root, path)
  if (!existsSync(whole)) return []
  if (path.includes('.')) return [path]
  return readdirSync(whole, { withFileTypes: true, recursive: true })
    .filter((entry) => entry.isFile() && !/\.test\.tsx?$/.test(entry.name))
    .map((entry) => join(entry.parentPath ?? entry.path, entry.name).slice(root.length + 1))
    .sort()
}
