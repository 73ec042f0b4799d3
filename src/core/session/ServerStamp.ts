import type { Box } from '#platform/boxes/Boxes.ts'
import type { Platform } from '#platform/Platform.ts'
import type { Preferences } from '#platform/preferences/Preferences.ts'

const STAMP = 'bv_server_stamp'
const PENDING = 'bv_server_stamp_baaki'

/** Whose data this phone holds: the name of the server, and the stores that still hold an earlier one's. */
export class ServerStamp {
  private readonly preferences: Preferences
  /** A browser can lose its preferences alone; the stores beside this box are still the same server's then. */
  private readonly copy: Box

  constructor({ preferences, boxes }: Pick<Platform, 'preferences' | 'boxes'>) {
    this.preferences = preferences
    this.copy = boxes.open('server_stamp')
  }

  async isOf(server: string): Promise<boolean> {
    const known = this.preferences.getString(STAMP)
    if (known !== undefined) return known === server
    if (this.preferences.containsKey(PENDING) || (await this.copy.get(STAMP)) !== server) return false
    this.preferences.setString(STAMP, server)
    return true
  }

  async write(server: string): Promise<void> {
    this.preferences.setString(STAMP, server)
    this.preferences.remove(PENDING)
    await this.copy.put(STAMP, server)
  }

  /** The stores still to be wiped; undefined when there is no list, or only that of another server. */
  pending(server?: string): string[] | undefined {
    const [stamp, stores] = this.preferences.getString(PENDING, '').split('|', 2)
    if (!stamp || stores === undefined || (server !== undefined && stamp !== server)) return undefined
    return stores.split(',').filter(Boolean)
  }

  writePending(server: string, stores: readonly string[]) {
    this.preferences.setString(PENDING, `${server}|${stores.join(',')}`)
  }

  async markDone(stores: readonly string[]): Promise<void> {
    const pending = this.pending()
    if (!pending) return
    const [server = ''] = this.preferences.getString(PENDING, '').split('|', 1)
    const left = pending.filter((store) => !stores.includes(store))
    if (left.length) this.writePending(server, left)
    else await this.write(server)
  }
}

/** What a change of server leaves alone. */
export const isKeptPreference = (key: string): boolean =>
  ['language', 'theme', STAMP, PENDING].includes(key) || key.startsWith('language:')
