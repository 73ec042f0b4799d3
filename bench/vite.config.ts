import { join } from 'node:path'
import react from '@vitejs/plugin-react'
import { defineConfig } from 'vite'
import { buildConstants } from '../build/buildConstants.ts'
import { drawnIcons } from '../build/drawnIcons.ts'
import { smallLibraries } from '../build/smallLibraries.ts'
import { textsWithCode } from '../build/textsWithCode.ts'

/** Builds the pieces that are measured without a screen, beside the app. */
export default defineConfig({
  // The project's own: the app looks for its texts from there.
  root: join(import.meta.dirname, '..'),
  publicDir: false,
  define: buildConstants(),
  plugins: [react(), smallLibraries(), drawnIcons(), textsWithCode()],
  worker: { format: 'es' },
  build: {
    target: 'es2022',
    modulePreload: { polyfill: false },
    emptyOutDir: false,
    assetsDir: 'bench/assets',
    rolldownOptions: { input: join(import.meta.dirname, 'index.html') },
  },
})
