import { InApp } from '#core/InApp.ts'
import type { Shop } from './Shop.ts'

const SHOP = 'selected_shop_id'
const NAME = 'selected_shop_name'
const OWNER = 'selected_shop_id::owner'
const KNOWN = 'known_shops'

/**
 * What a phone keeps of its user's shops: the list that the server gave last, and the shop chosen last, one for
 * everybody who signs in and one that older versions shared.
 */
export class SavedShops extends InApp {
  private readonly preferences = this.app.platform.preferences
  private readonly session = this.app.session

  /** Without a network these are the shops. undefined: nobody has said yet which there are. */
  readKnown(): Shop[] | undefined {
    const kept = this.session.owner && this.preferences.getString(KNOWN)
    if (!kept) return undefined
    try {
      const { owner, shops } = JSON.parse(kept, reviveDates)
      return owner === this.session.owner ? shops : undefined
    } catch {
      return undefined
    }
  }

  writeKnown(shops: readonly Shop[]) {
    this.preferences.setString(KNOWN, JSON.stringify({ owner: this.session.owner, shops }))
  }

  /** Ids of shops that this user may have chosen, the surest first. */
  readChoice(): (string | undefined)[] {
    const key = this.ownKey()
    if (!key) return []
    const own = this.preferences.getString(key)
    const owner = this.preferences.getString(OWNER)
    const isSharedOurs = owner === undefined ? own === undefined : owner === key
    return isSharedOurs ? [own, this.preferences.getString(SHOP)] : [own]
  }

  writeChoice({ id, name }: Shop) {
    const key = this.ownKey()
    this.preferences.setString(SHOP, id)
    this.preferences.setString(NAME, name)
    if (key) this.preferences.setString(OWNER, key)
    else this.preferences.remove(OWNER)
    if (key && id.trim()) this.preferences.setString(key, id)
  }

  /** What each user chose for himself stays, for the next time that he signs in. */
  clearChoice() {
    for (const key of [SHOP, NAME, OWNER]) this.preferences.remove(key)
  }

  /** What is shared goes with its owner; a choice that nobody owns is still for the first who signs in. */
  leave() {
    this.preferences.remove(KNOWN)
    if (this.preferences.containsKey(OWNER)) this.clearChoice()
  }

  private ownKey(): string | undefined {
    const [tenant, user] = [this.session.getTenantId()?.trim(), this.session.getUserId()?.trim()]
    return tenant && user ? `${SHOP}::${tenant}::${user}` : undefined
  }
}

const reviveDates = (key: string, value: unknown) =>
  key === 'createdAt' && typeof value === 'string' ? new Date(value) : value
