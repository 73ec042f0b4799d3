/*
 * Keeps one JSON document in memory and hands it out with an Ed25519 signature. `merge` puts a
 * changed copy in its place, and `answer` serialises, hashes and signs whatever is current at that
 * moment, so no stored signature can fall behind the document. The signing key comes from the
 * world, or is random if the world has none.
 */
import { getPublicKeyAsync, signAsync, utils } from '@noble/ed25519'
import { whenAsked } from '../demo.ts'
import type { World } from '../World.ts'

type Json = Record<string, unknown>

/** The document by which the server tunes the app, signed anew whenever it changes. */
export class AppDocument {
  private json: Json
  private readonly secretKey: () => Uint8Array

  constructor(world: World) {
    const { secretKey } = world
    this.secretKey = whenAsked(() =>
      secretKey ? Uint8Array.from(atob(secretKey), (letter) => letter.charCodeAt(0)) : utils.randomSecretKey(),
    )
    this.json = {
      contract: 'app-config-v1',
      // Phones refuse an older one: a server that starts anew goes on above the one before.
      config_version: Math.floor(world.clock.now().getTime() / 1000),
      published_at: world.clock.now().toISOString(),
      ttl_seconds: 900,
      min_runtime: 1,
      app: {
        min_required_version: '',
        recommended_version: '',
        latest_version: '2.2.83',
        force_update: false,
        maintenance_mode: false,
        update_url: '',
      },
      features: { chat_photo_manifest: { on: true }, day_queries: { on: true } },
      settings: {},
      strings: {},
      rules: {},
      web_screens: {
        '/help/rates': {
          url: `${world.pagesUrl}/help/rates`,
          title: { en: 'Rates', hi: 'दरें' },
          bridge: ['token', 'camera', 'upload', 'close', 'toast'],
        },
      },
    }
    // Read when asked, so it shows the document after the latest merge and not the first one.
    world.shows('app_config', () => this.json)
  }

  /** What is null is taken out. */
  merge(changes: Json): void {
    // The raised version stands before the changes, so a `config_version` among them wins over it.
    this.json = merged(this.json, { config_version: (this.json.config_version as number) + 1, ...changes })
  }

  publicKey = async (): Promise<string> => base64(await getPublicKeyAsync(this.secretKey()))

  /** The signature is that of the very bytes that are sent. */
  async answer(known: string | undefined): Promise<Response> {
    const bytes = new TextEncoder().encode(JSON.stringify(this.json))
    const etag = `"${base64(new Uint8Array(await crypto.subtle.digest('SHA-256', bytes)))}"`
    // Equal bytes give an equal tag, so an unchanged document is answered without a body and
    // without signing.
    if (known === etag) return new Response(null, { status: 304, headers: { ETag: etag } })
    const signature = base64(await signAsync(bytes, this.secretKey()))
    const headers = { 'Content-Type': 'application/json', ETag: etag, 'X-Config-Signature': signature }
    return new Response(bytes, { headers })
  }
}

const base64 = (bytes: Uint8Array) => btoa(String.fromCharCode(...bytes))

const isObject = (value: unknown): value is Json => typeof value === 'object' && value !== null && !Array.isArray(value)

/**
 * Copies each object it changes and leaves `old` as it was. With { features: { device_link: { on:
 * true } } } the new feature stands beside `chat_photo_manifest`; arrays and plain values are
 * replaced whole, and null deletes the key.
 */
function merged(old: unknown, changes: Json): Json {
  const result = isObject(old) ? { ...old } : {}
  for (const [name, value] of Object.entries(changes)) {
    if (value === null) delete result[name]
    else result[name] = isObject(value) ? merged(result[name], value) : value
  }
  return result
}
