import type { JsonFields } from '#core/json/JsonFields.ts'
import { wordOf } from './cashPeople.ts'

/** Somebody of the firm whom the user may ask for cash, or give it to. */
export type TenantUser = Readonly<ReturnType<typeof readTenantUser>>

/** Never fails: a field of the wrong type counts as missing. */
export function readTenantUser(user: JsonFields) {
  const { is_active: isActive, current_balance: balance } = user.json
  const [firstName, lastName, username] = [
    wordOf(user, 'first_name'),
    wordOf(user, 'last_name'),
    wordOf(user, 'username'),
  ]
  return {
    id: wordOf(user, 'user_id', 'id'),
    username,
    fullName: wordOf(user, 'full_name', 'user_name', 'name'),
    firstName,
    lastName,
    role: wordOf(user, 'role'),
    isActive: typeof isActive === 'boolean' ? isActive : true,
    shopId: wordOf(user, 'shop_id'),
    shopName: wordOf(user, 'shop_name'),
    /** In rupees. */
    currentBalance: typeof balance === 'number' ? balance : 0,
  }
}
