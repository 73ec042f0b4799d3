import { spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { stop } from './project.mjs'

const NAMES = ['chromium', 'chromium-browser', 'google-chrome-stable', 'google-chrome', 'chrome']

/** The browser that the tests drive: the one named in CHROMIUM, else the first on PATH. */
export function findChromium() {
  const named = process.env.CHROMIUM
  if (named) return existsSync(named) ? named : undefined
  for (const folder of (process.env.PATH ?? '').split(delimiter)) {
    for (const name of NAMES) {
      const path = join(folder, name)
      if (existsSync(path)) return path
    }
  }
  return undefined
}

/** The browser, fetched from Debian's packages where that is allowed; else one sentence that says what to do. */
export function needChromium() {
  if (findChromium()) return
  const named = process.env.CHROMIUM
  if (named) stop(`CHROMIUM names ${named}, and nothing is there. Name a Chromium that exists, or unset it.`)
  const isDebianRoot = process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')
  if (isDebianRoot) {
    console.log('Installing Chromium for the tests.')
    // The fonts draw Hindi, Kannada and Telugu.
    const apt = (...args) => spawnSync('apt-get', args, { env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } })
    apt('update', '-q')
    apt('install', '-y', '-q', '--no-install-recommends', 'chromium', 'fonts-noto-core')
    if (findChromium()) return
    stop(
      'Chromium could not be installed with apt-get. Connect to the internet, or name a browser: CHROMIUM=/path npm test',
    )
  }
  stop(
    'The tests need Chromium. Install it (Debian: sudo apt-get install chromium), or name it: CHROMIUM=/path npm test',
  )
}
