import { spawn, spawnSync } from 'node:child_process'
import { existsSync, readFileSync } from 'node:fs'
import { delimiter, dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'

export const root = dirname(dirname(fileURLToPath(import.meta.url)))
const bin = join(root, 'node_modules', '.bin')

/** Ends the command with one sentence that says what to do. */
export function stop(sentence) {
  console.error(`\n${sentence}\n`)
  process.exit(1)
}

/** Fetches what is missing, and what a changed lock file asks for. */
export function install() {
  if (isInstalled()) return
  console.log('Installing the packages. The first time this takes a minute or two.')
  // An installation without a network ends after minutes, this at once.
  const ping = npm('ping', '--fetch-retries=1', '--fetch-retry-mintimeout=1000', '--fetch-timeout=20000')
  const installed = isNoNetwork(ping) ? ping : npm('ci', '--include=dev', '--no-progress')
  if (installed.status === 0) return
  const { output } = installed
  if (isNoNetwork(installed)) {
    stop('The packages could not be fetched: the npm registry did not answer. Connect to the internet and try again.')
  }
  if (/EACCES|EPERM|EROFS/.test(output))
    stop(`The packages could not be written. You need the right to write in ${root}`)
  stop(`The packages could not be installed. npm says:\n${output.split('\n').slice(-25).join('\n')}`)
}

function npm(...args) {
  // The project's own Node lies among the packages that npm replaces, so the machine's runs it.
  const PATH = (process.env.PATH ?? '')
    .split(delimiter)
    .filter((folder) => !folder.endsWith(join('node_modules', '.bin')))
  const env = { ...process.env, PATH: PATH.join(delimiter) }
  const ended = spawnSync('npm', args, { cwd: root, env, shell: process.platform === 'win32', encoding: 'utf8' })
  return { status: ended.status, output: `${ended.stdout ?? ''}${ended.stderr ?? ''}${ended.error ?? ''}` }
}

const isNoNetwork = ({ status, output }) =>
  status !== 0 && /ENOTFOUND|EAI_AGAIN|ECONNREFUSED|ECONNRESET|ETIMEDOUT|ENETUNREACH|EHOSTUNREACH/.test(output)

/** Looks at the packages themselves: npm's own note of them also names what was only planned. */
function isInstalled() {
  const manifest = (path) => join(root, path, 'package.json')
  const version = (path) => existsSync(manifest(path)) && JSON.parse(readFileSync(manifest(path), 'utf8')).version
  const { packages } = JSON.parse(readFileSync(join(root, 'package-lock.json'), 'utf8'))
  return (
    existsSync(join(bin, 'node')) &&
    Object.entries(packages).every(([path, wanted]) => {
      const found = path === '' ? wanted.version : version(path)
      return found ? found === wanted.version : wanted.optional
    })
  )
}

/** Runs on the project's own Node. Resolves with the exit code; a signal to us ends it too. */
export function run(command, args, { env = {}, stdio = 'inherit' } = {}) {
  const PATH = `${bin}${delimiter}${process.env.PATH ?? ''}`
  const child = spawn(command, args, {
    cwd: root,
    env: { ...process.env, PATH, ...env },
    stdio,
    shell: process.platform === 'win32',
  })
  const pass = (signal) => child.kill(signal)
  process.on('SIGINT', pass).on('SIGTERM', pass)
  // When npm is ended, the shell between us dies without a word, and the port would stay taken.
  const parent = process.ppid
  const watch = setInterval(() => {
    if (process.env.npm_lifecycle_event && process.ppid !== parent) pass('SIGTERM')
  }, 500)
  return new Promise((done) => {
    child.on('error', (error) => stop(`${command} did not start: ${error.message}`))
    child.on('exit', (code) => {
      clearInterval(watch)
      process.off('SIGINT', pass).off('SIGTERM', pass)
      done(code ?? 0)
    })
  })
}
