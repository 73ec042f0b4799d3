/*
 * Turns a refusal into a sentence in the reader's language, by key phrases in the server's English
 * words and by the roles it names.
 */
import { textOnly } from '#core/json/convert.ts'
import type { JsonObject } from '#core/json/JsonFields.ts'
import { errorOrMessage } from '#core/server/errorWords.ts'
import type { Bhasha } from '../Bhasha.ts'
import { knownRole } from '../roles/roleLabel.ts'
import { failureTexts } from './texts/index.ts'

/** What the server refuses to a role. `body` is its answer. */
export function deniedText(bhasha: Bhasha, body: JsonObject): string {
  const t = bhasha.of(failureTexts)
  // Lower case, because the phrases below are. Without words none of them matches, and the roles
  // alone decide.
  const words = errorOrMessage(body)?.toLowerCase() ?? ''
  const says = (...parts: string[]) => parts.some((part) => words.includes(part))
  const [needed, own] = [body.required_role, body.user_role].map((role) => knownRole(bhasha, textOnly(role) ?? ''))

  // The order counts: a refusal about users that also mentions a shop is told as one about users.
  if (says('manage user', 'edit user')) return needed && own ? t.cannotManage(needed, own) : t.cannotManageThis
  if (says('delete user')) return needed ? t.cannotDelete(needed) : t.cannotDeleteUsers
  if (says('create user')) return needed ? t.cannotCreate(needed) : t.cannotCreateUsers
  if (says('tenant', 'saas')) return t.tenantsRestricted
  if (says('shop')) return t.shopsRestricted
  if (says('finance', 'expense')) return t.moneyRestricted
  if (!needed) return t.noPermission
  // Both roles are named if the reader's own is known, otherwise only the needed one.
  return own ? t.otherRoleNeeded(needed, own) : t.roleNeeded(needed)
}
