import type { Plugin } from 'vite'

const asked = new Set<string>()

/** Finds files of the build by their names, which stand before a "-". One that has gone stops the build. */
export function filesNamed(...names: readonly string[]): RegExp {
  for (const name of names) asked.add(name)
  return new RegExp(`(?:${names.join('|')})-`)
}

/** Without it the app would only be slower, and nobody would know why. */
export const namesFound = (): Plugin => ({
  name: 'names-found',
  writeBundle(_options, bundle) {
    const files = Object.keys(bundle)
    const gone = [...asked].filter((name) => !files.some((file) => file.includes(`${name}-`)))
    if (gone.length > 0)
      this.error(`No file of the build is called ${gone.join(' or ')} any more, and something goes by it`)
  },
})
