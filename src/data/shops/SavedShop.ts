import type { App } from '#core/App.ts'
import type { AuthService } from '#core/session/AuthService.ts'
import type { Preferences } from '#platform/preferences/Preferences.ts'
import type { Shop } from './Shop.ts'

const SHOP = 'selected_shop_id'
const NAME = 'selected_shop_name'
const OWNER = 'selected_shop_id::owner'

/** The shop chosen last on this phone: one for everybody who signs in, and one that older versions shared. */
export class SavedShop {
  private readonly preferences: Preferences
  private readonly session: AuthService

  constructor(app: App) {
    this.preferences = app.platform.preferences
    this.session = app.session
  }

  /** Ids of shops that this user may have chosen, the surest first. */
  read(): (string | undefined)[] {
    const key = this.ownKey()
    if (!key) return []
    const own = this.preferences.getString(key)
    const owner = this.preferences.getString(OWNER)
    const isSharedOurs = owner === undefined ? own === undefined : owner === key
    return isSharedOurs ? [own, this.preferences.getString(SHOP)] : [own]
  }

  write({ id, name }: Shop) {
    const key = this.ownKey()
    this.preferences.setString(SHOP, id)
    this.preferences.setString(NAME, name)
    if (key) this.preferences.setString(OWNER, key)
    else this.preferences.remove(OWNER)
    if (key && id.trim()) this.preferences.setString(key, id)
  }

  /** What each user chose for himself stays, for the next time that he signs in. */
  clear() {
    for (const key of [SHOP, NAME, OWNER]) this.preferences.remove(key)
  }

  /** The shared one goes with its owner; one that nobody owns is still for the first who signs in. */
  leave() {
    if (this.preferences.containsKey(OWNER)) this.clear()
  }

  private ownKey(): string | undefined {
    const [tenant, user] = [this.session.getTenantId()?.trim(), this.session.getUserId()?.trim()]
    return tenant && user ? `${SHOP}::${tenant}::${user}` : undefined
  }
}
