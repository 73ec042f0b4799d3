import react from '@vitejs/plugin-react'
import icons from 'unplugin-icons/vite'
import { defineConfig } from 'vite'
import { buildConstants } from '../buildConstants.ts'

/** Builds the pieces that are measured without a screen, beside the app. */
export default defineConfig({
  root: import.meta.dirname,
  base: '/bench/',
  define: buildConstants(),
  plugins: [react(), icons({ compiler: 'jsx', jsx: 'react' })],
  worker: { format: 'es' },
  build: { target: 'es2022', modulePreload: { polyfill: false }, emptyOutDir: true },
})
