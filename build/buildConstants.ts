/*
 * Gathers the app's build-time settings, each from an environment variable or else a default, and
 * hands them out as source text by name. The list of web hosts is also read by the content policy,
 * so both go by the same hosts.
 */
import manifest from '../package.json' with { type: 'json' }
import { standInKey } from '../tools/standInKey.mjs'

/**
 * A comma at either end leaves an empty piece, which the filter drops: "a, b," gives a and b.
 */
const list = (text: string) => text.split(/[\s,]+/).filter(Boolean)

/**
 * What the build tells the app about itself. The server's rules speak of "2.2.83+2561". Only the release doesn't believe
 * the stand-in.
 */
export function buildConstants(mode = 'production', env = process.env): Record<string, string> {
  const constants = {
    __APP_VERSION__: manifest.version,
    __APP_BUILD__: env.BREVANTO_BUILD ?? '2561',
    __ENVIRONMENT__: env.BREVANTO_ENVIRONMENT ?? (mode === 'production' ? 'production' : 'development'),
    __SERVER_URL__: env.BREVANTO_SERVER_URL ?? '',
    __FIREBASE__: env.BREVANTO_FIREBASE ?? '',
    __CONFIG_KEYS__: [...list(env.BREVANTO_CONFIG_KEYS ?? ''), ...(mode === 'production' ? [] : [standInKey().public])],
    __STORE_ID__: env.BREVANTO_STORE_ID ?? 'com.brevanto.app',
    __DOWNLOAD_PAGE__: env.BREVANTO_DOWNLOAD_PAGE ?? 'https://download.brevanto.example/app/',
    __STUN_SERVER__: env.BREVANTO_STUN_SERVER ?? 'stun:stun.l.google.com:19302',
    __REPORT_HOST__: env.BREVANTO_REPORT_HOST ?? 'app.brevanto.example',
    __MAP_HOST__: env.BREVANTO_MAP_HOST ?? 'www.google.com',
    __SUPPORT_MAIL__: env.BREVANTO_SUPPORT_MAIL ?? 'support@brevanto.example',
    __WEB_HOSTS__: webHosts(env),
    __DOWNLOAD_HOSTS__: list(env.BREVANTO_DOWNLOAD_HOSTS ?? 'download.brevanto.example').map((host) =>
      host.toLowerCase(),
    ),
  }
  // Quotes become part of the value: 2561 stays a string where it is put into code, not a number.
  return Object.fromEntries(Object.entries(constants).map(([name, value]) => [name, JSON.stringify(value)]))
}

export const webHosts = (env: NodeJS.ProcessEnv) =>
  list(env.BREVANTO_WEB_HOSTS ?? 'www.brevanto.example,app.brevanto.example')
