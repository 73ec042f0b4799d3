import react from '@vitejs/plugin-react'
import { playwright } from '@vitest/browser-playwright'
import { defineConfig } from 'vitest/config'
import { buildConstants } from './build/buildConstants.ts'
import { drawnIcons } from './build/drawnIcons.ts'
import { textsWithCode } from './build/textsWithCode.ts'
import { findChromium } from './tools/chromium.mjs'

const define = buildConstants()
const pages = process.env.BREVANTO_PAGES
// A browser now and then loses a tap or its processor.
const retry = Number(process.env.BREVANTO_RETRY ?? 0)
// A test waits for what it expects. These only end one that hangs, also on a machine with much else to do.
const patience = { testTimeout: 120_000, hookTimeout: 120_000, expect: { poll: { timeout: 30_000 } } }

export default defineConfig({
  test: {
    slowTestThreshold: 20_000,
    projects: [
      {
        define,
        // A class may open a sheet, and so name its views.
        plugins: [drawnIcons(), textsWithCode()],
        test: {
          name: 'node',
          ...patience,
          setupFiles: ['build/testPatience.ts', 'src/l10n/testTexts.ts'],
          include: ['{src,backend,tools}/**/*.test.{ts,mjs}'],
          exclude: ['**/*.browser.test.ts', '**/node_modules/**'],
          environment: 'node',
        },
      },
      {
        define,
        plugins: [react(), drawnIcons(), textsWithCode()],
        optimizeDeps: {
          include: [
            'react',
            'react-dom/client',
            'react/jsx-dev-runtime',
            'mobx',
            'mobx-react-lite',
            'idb',
            'hono',
            'uqr',
            'axe-core',
            'virtua',
            '@noble/ed25519',
          ],
          exclude: ['@sqlite.org/sqlite-wasm'],
        },
        test: {
          name: 'chromium',
          // Which pages of the gallery are tried; else all.
          provide: pages ? { pages: JSON.parse(pages) } : {},
          ...patience,
          retry,
          setupFiles: ['build/testPatience.ts', 'src/l10n/testTexts.ts'],
          include: ['src/**/*.test.tsx', 'src/**/*.browser.test.ts'],
          browser: {
            enabled: true,
            headless: true,
            connectTimeout: 180_000,
            screenshotFailures: false,
            provider: playwright({ launchOptions: { executablePath: findChromium() } }),
            instances: [{ browser: 'chromium', viewport: { width: 390, height: 844 } }],
          },
        },
      },
      {
        define,
        test: {
          name: 'e2e',
          retry,
          testTimeout: 300_000,
          hookTimeout: 120_000,
          // After the others: a phone that gets no processor is no phone.
          sequence: { groupOrder: 1 },
          maxWorkers: '100%',
          // Browsers and the server outlive the file that has started them.
          isolate: false,
          include: ['e2e/**/*.e2e.ts'],
          globalSetup: ['e2e/builtApp.ts'],
        },
      },
    ],
  },
})
