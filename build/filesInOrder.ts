import type { Plugin } from 'vite'

/**
 * Of two built files that need each other one runs too early: what it takes from the other isn't there yet, and its page
 * says that something went wrong. Neither types nor unit tests see that.
 */
export const filesInOrder = (): Plugin => ({
  name: 'files-in-order',
  generateBundle(_, bundle) {
    const over = new Set<string>()
    const follow = (file: string, way: readonly string[]) => {
      const at = way.indexOf(file)
      if (at >= 0) this.error(`These files need each other: ${[...way.slice(at), file].join(' → ')}`)
      if (over.has(file)) return
      const built = bundle[file]
      if (built?.type === 'chunk') for (const needed of built.imports) follow(needed, [...way, file])
      over.add(file)
    }
    for (const file of Object.keys(bundle)) follow(file, [])
  },
})
