import { createHash } from 'node:crypto'
import type { Plugin } from 'vite'
import { webHosts } from './buildConstants.ts'

/**
 * Tells the browser what a page of the app may run and show: a script that gets in by itself isn't run, and nothing is
 * loaded from where the app never loads. Photos and calls may lie on any host that the server names.
 */
export const contentPolicy = (mode: string, env = process.env): Plugin => ({
  name: 'content-policy',
  transformIndexHtml: {
    order: 'post',
    handler: (html, { server }) => {
      // While it is worked on, the page has scripts of the development server.
      const rules = server ? [frames(mode, env)] : [...rulesFor(html, env), frames(mode, env)]
      const attrs = { 'http-equiv': 'Content-Security-Policy', content: rules.join('; ') }
      return [{ tag: 'meta', attrs, injectTo: 'head-prepend' }]
    },
  },
})

function rulesFor(html: string, env: NodeJS.ProcessEnv): string[] {
  const own = [...html.matchAll(/<script>(.*?)<\/script>/gs)].map(
    ([, script = '']) => `'sha256-${createHash('sha256').update(script).digest('base64')}'`,
  )
  const server = env.BREVANTO_SERVER_URL ? [new URL(env.BREVANTO_SERVER_URL).origin] : []
  const lines = server.map((origin) => origin.replace(/^http/, 'ws'))
  // The robot check of the phone sign-in, and the counting of how the app is used.
  const phoneService = env.BREVANTO_FIREBASE
    ? [
        'https://apis.google.com',
        'https://www.google.com',
        'https://www.gstatic.com',
        'https://www.googletagmanager.com',
      ]
    : []
  return [
    "default-src 'none'",
    ["script-src 'self' 'wasm-unsafe-eval'", ...own, ...phoneService].join(' '),
    "style-src 'self' 'unsafe-inline'",
    ["img-src 'self' blob: data: https:", ...server].join(' '),
    "font-src 'self' data:",
    ["connect-src 'self' blob: data: https: wss:", ...server, ...lines].join(' '),
    "worker-src 'self' blob:",
    "media-src 'self' blob:",
    "manifest-src 'self'",
    "form-action 'self'",
    "base-uri 'none'",
    "object-src 'none'",
  ]
}

/** Into which pages the browser lets a frame of the app go: the maker's own, and the robot check. */
function frames(mode: string, env: NodeJS.ProcessEnv): string {
  const hosts = webHosts(env).map((host) => `https://${host}`)
  const demo = mode === 'production' ? [] : ['http://localhost:*']
  const robotCheck = env.BREVANTO_FIREBASE ? ['https://www.google.com/recaptcha/', 'https://*.firebaseapp.com'] : []
  // blob: a paper of ours that is printed.
  return `frame-src ${['blob:', ...hosts, ...demo, ...robotCheck].join(' ')}`
}
