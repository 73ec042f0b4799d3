import type { Box } from '#platform/boxes/Boxes.ts'
import type { Platform } from '#platform/Platform.ts'
import { isJsonObject } from '../json/JsonFields.ts'

export interface SavedAppConfig {
  readonly text: string
  readonly etag: string | undefined
}

/** The last good document, as it came. What the phone refuses to store or delete stops nobody. */
export class AppConfigStore {
  private readonly box: Box

  constructor({ boxes }: Pick<Platform, 'boxes'>) {
    this.box = boxes.open('app_config')
  }

  /** Nothing when it is another person's: a sign-out may not have got as far as deleting it. */
  async read(owner: string): Promise<SavedAppConfig | undefined> {
    const [text, meta] = await Promise.all([this.box.get('doc'), this.box.get('meta')])
    if (typeof text !== 'string' || typeof meta !== 'string') return undefined
    const json: unknown = JSON.parse(meta)
    if (!isJsonObject(json) || json.owner !== owner) return undefined
    return { text, etag: typeof json.etag === 'string' ? json.etag : undefined }
  }

  async save(owner: string, { text, etag }: SavedAppConfig, savedAt: string): Promise<void> {
    const meta = JSON.stringify({ etag: etag ?? null, saved_at: savedAt, owner })
    await this.box.putAll({ doc: text, meta }).catch(() => {})
  }

  async delete(): Promise<void> {
    await this.box.putAll({ doc: undefined, meta: undefined }).catch(() => {})
  }
}
