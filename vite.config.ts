import react from '@vitejs/plugin-react'
import { defineConfig } from 'vite'
import { VitePWA } from 'vite-plugin-pwa'
import { classicFilesNoted, installable } from './build/appManifest.ts'
import { buildConstants } from './build/buildConstants.ts'
import { compressed } from './build/compressed.ts'
import { contentPolicy } from './build/contentPolicy.ts'
import { drawnIcons } from './build/drawnIcons.ts'
import { filesInOrder } from './build/filesInOrder.ts'
import { filesNamed, namesFound } from './build/filesNamed.ts'
import { firstVisit } from './build/firstVisit.ts'
import { homeChunk } from './build/homeChunk.ts'
import { smallLibraries } from './build/smallLibraries.ts'
import { textChunk, textsWithCode } from './build/textsWithCode.ts'

const FIRST_SCREENS = filesNamed('/login', '/steps', '/home')
const CLASSIC_DOORS = filesNamed('/classicDoors')
const standIn = process.env.BREVANTO_STANDIN ?? 'http://localhost:8080'

export default defineConfig(({ mode }) => ({
  define: buildConstants(mode),
  plugins: [
    {
      name: 'quiet-restarts',
      // Lines break whenever the stand-in starts anew. When it can't, it says so itself.
      configureServer({ config: { logger } }) {
        const { error } = logger
        logger.error = (text, options) => {
          if (!/EPIPE|ECONNRE/.test(text)) error(text, options)
        }
      },
    },
    react(),
    smallLibraries(),
    drawnIcons(),
    textsWithCode(),
    classicFilesNoted(),
    namesFound(),
    VitePWA(installable),
    filesInOrder(),
    firstVisit(),
    contentPolicy(mode),
    compressed(),
  ],
  build: {
    target: 'es2022',
    // Browsers that need it only load a little later without it.
    modulePreload: {
      polyfill: false,
      // The names of what each later screen will need weigh 6 kB before the first chats. The way in and the home keep theirs.
      // So do the tools of the classic interface: nobody's phone has them already.
      resolveDependencies: (screen, needed, { hostId, hostType }) =>
        hostType === 'html' || FIRST_SCREENS.test(screen) || CLASSIC_DOORS.test(hostId)
          ? needed
          : needed.filter((file) => file.endsWith('.css')),
    },
    rolldownOptions: {
      output: {
        codeSplitting: { includeDependenciesRecursively: false, groups: [{ name: textChunk }, { name: homeChunk }] },
      },
      // The gallery is never shipped: roads try the phone's services there, in the form that a build gives them.
      input: mode === 'demo' && !process.env.BREVANTO_BENCH ? ['index.html', 'gallery.html'] : ['index.html'],
    },
  },
  worker: { format: 'es' },
  // SQLite finds its own files beside itself only when it isn't bundled in advance.
  optimizeDeps: { exclude: ['@sqlite.org/sqlite-wasm'] },
  server: {
    proxy: {
      '/api': { target: standIn, ws: true },
      '/standin': standIn,
      '/app/downloads': standIn,
      '/chat/ws': { target: standIn, ws: true },
      '/calls': { target: standIn, ws: true },
    },
  },
}))
