import { readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join, resolve } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, constants, gzip } from 'node:zlib'
import type { Plugin } from 'vite'

/** What shrinks. Pictures, fonts and the like are small already. */
const KINDS = ['js', 'mjs', 'css', 'html', 'svg', 'webmanifest', 'wasm', 'pfb']
const IS_LARGE = new RegExp(`\\.(${KINDS.join('|')})$`)

/** The copies, as patterns. The phone must not count them among the app's files: it would fetch everything again. */
export const compressedFiles = KINDS.flatMap((kind) => [`**/*.${kind}.br`, `**/*.${kind}.gz`])

/** Writes each file of a build a second and a third time, as servers send it: `.br` for nearly all browsers, else `.gz`. */
export function compressed(): Plugin {
  let folder = ''
  return {
    name: 'compressed',
    apply: 'build',
    configResolved: ({ root, build }) => {
      folder = resolve(root, build.outDir)
    },
    closeBundle: {
      // The service worker is written last.
      order: 'post',
      sequential: true,
      handler: async () => {
        const files = readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter((file) => IS_LARGE.test(file))
        await Promise.all(files.map((file) => compress(join(folder, file))))
      },
    },
  }
}

async function compress(file: string): Promise<void> {
  const content = readFileSync(file)
  const smallest = { params: { [constants.BROTLI_PARAM_SIZE_HINT]: content.length } }
  const copies = {
    br: await promisify(brotliCompress)(content, smallest),
    gz: await promisify(gzip)(content, { level: 9 }),
  }
  for (const [ending, copy] of Object.entries(copies)) {
    if (copy.length < content.length) writeFileSync(`${file}.${ending}`, copy)
  }
}
