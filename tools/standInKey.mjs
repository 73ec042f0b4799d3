import { generateKeyPairSync } from 'node:crypto'
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { root } from './project.mjs'

const folder = join(root, '.cache')
const file = join(folder, 'standin-key.json')

/**
 * With which the stand-in of this checkout signs: Ed25519, in standard Base64. Made when it is first needed, for this
 * machine alone; the demo app believes its public half.
 */
export function standInKey() {
  try {
    return read()
  } catch {
    mkdirSync(folder, { recursive: true })
    const { x, d } = generateKeyPairSync('ed25519').privateKey.export({ format: 'jwk' })
    const base64 = (text = '') => Buffer.from(text, 'base64url').toString('base64')
    try {
      writeFileSync(file, JSON.stringify({ secret: base64(d), public: base64(x) }), { flag: 'wx', mode: 0o600 })
    } catch {
      // Another command has been quicker.
    }
    return read()
  }
}

/** @returns {{ secret: string, public: string }} */
const read = () => JSON.parse(readFileSync(file, 'utf8'))
