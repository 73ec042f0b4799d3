import { done, fieldsOf } from '../answers.ts'
import { area } from '../area.ts'
import type { World } from '../World.ts'

type Fields = Record<string, unknown>

/** What the server says about versions to apps that have no document. */
class Versions {
  check: Fields = {
    min_version: '2.0.0',
    latest_version: '2.2.83',
    force_update: false,
    update_available: false,
    maintenance_mode: false,
    release_notes: null,
    maintenance_message: null,
    store_url: '',
  }
  file: Fields = { min_version: '2.0.0', latest_version: '2.2.83', apk_url: '', release_notes: '' }
  private readonly world: World

  constructor(world: World) {
    this.world = world
  }

  /** `headers`: null takes one away. */
  set({ check, file, headers }: { check?: Fields; file?: Fields; headers?: Fields }): void {
    this.check = { ...this.check, ...check }
    this.file = { ...this.file, ...file }
    for (const [name, value] of Object.entries(headers ?? {})) {
      if (value === null) this.world.apiHeaders.delete(name)
      else this.world.apiHeaders.set(name, String(value))
    }
  }
}

export default area((api, world) => {
  const versions = world.get(Versions)
  api.get('/api/app/version-check', () => done(versions.check))
  api.get('/app/downloads/app-version.json', () => Response.json(versions.file))
  /** `{ check?, file?, headers? }`: what apps without a document hear about versions. */
  api.post('/standin/versions', async (c) => {
    versions.set(await fieldsOf(c))
    return Response.json({ ok: true })
  })
})
