import manifest from './package.json' with { type: 'json' }

/** What the build tells the app about itself. The server's rules speak of "2.2.83+2561". */
export function buildConstants(): Record<string, string> {
  return {
    __APP_VERSION__: JSON.stringify(manifest.version),
    __APP_BUILD__: JSON.stringify(process.env.BREVANTO_BUILD ?? '2561'),
    __SERVER_URL__: JSON.stringify(process.env.BREVANTO_SERVER_URL ?? ''),
  }
}
