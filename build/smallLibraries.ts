import type { Plugin } from 'vite'

/** All browsers that the app runs on have them. React and others bring their own for older ones. */
const PRESENT = [
  'reportError',
  'AbortController',
  'queueMicrotask',
  'Promise',
  'Object.is',
  'setTimeout',
  'clearTimeout',
]

/** Leaves out of the libraries what no user needs: 1 kB less before the login. */
export const smallLibraries = (): Plugin => ({
  name: 'small-libraries',
  apply: 'build',
  config: () => ({
    // As its makers have shrunk it: only they know which of its long names nobody else uses.
    resolve: { alias: [{ find: /^mobx$/, replacement: 'mobx/dist/mobx.esm.production.min.js' }] },
    define: {
      ...Object.fromEntries(PRESENT.map((name) => [`typeof ${name}`, '"function"'])),
      // React's tools for developers look into `npm run dev`.
      __REACT_DEVTOOLS_GLOBAL_HOOK__: 'undefined',
    },
  }),
})
