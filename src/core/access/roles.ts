/** Highest first: whoever stands higher manages and removes those below. */
export const ROLES = ['saas_admin', 'owner', 'admin', 'manager', 'assistant_manager', 'executive', 'salesman'] as const
export type RoleId = (typeof ROLES)[number]
/** As the session or the server names it. */
export type RoleText = string | null | undefined

/** "Assistant Manager" and "assistant_manager" are the same role; nothing for a text that names none. */
export function readRole(text: RoleText): RoleId | undefined {
  const id = text?.trim().toLowerCase().replace(/\s/g, '_')
  return ROLES.find((known) => known === id)
}
