/** What a 403 means, told to the user. */
export function permissionText(raw: string, requiredRole?: string, userRole?: string): string {
  const text = raw.toLowerCase()
  // Looks for parts of the lowercased text, so "Manage Users" also matches 'manage user'. The
  // first matching case below wins, which makes their order matter: "cannot delete user of this
  // shop" is about deleting, not about shops.
  const says = (...parts: string[]) => parts.some((part) => text.includes(part))

  if (says('manage user', 'edit user')) {
    // Both roles are needed to name them; with either missing or empty the general sentence is
    // used.
    return requiredRole && userRole
      ? `You cannot manage ${requiredRole}s as a ${roleLabel(userRole)}. You can only manage users with lower permission levels.`
      : "You don't have permission to manage this user. Users can only manage those with lower permission levels."
  }
  if (says('delete user')) {
    return requiredRole
      ? `You cannot delete ${requiredRole}s. Only administrators can delete users.`
      : "You don't have permission to delete users."
  }
  if (says('create user')) {
    return requiredRole
      ? `You cannot create users with the ${roleLabel(requiredRole)} role. You can only assign roles below your own level.`
      : "You don't have permission to create users with this role."
  }
  // The areas come after the actions and ignore the roles. A text with both "tenant" and "shop"
  // gets the tenant sentence.
  if (says('tenant', 'saas')) return 'Tenant management is restricted to SaaS administrators only.'
  if (says('shop')) return 'You need administrator access to manage shops.'
  if (says('finance', 'expense')) return 'Financial operations require Assistant Manager level or above.'
  // No known words were found, so the roles decide: 'assistant_manager' alone gives "This action
  // requires Assistant Manager access or higher."
  if (!requiredRole) {
    return "You don't have permission to perform this action. Please contact your administrator if you believe this is an error."
  }
  if (!userRole) return `This action requires ${roleLabel(requiredRole)} access or higher.`
  return `This action requires ${roleLabel(requiredRole)} access. You are currently logged in as ${roleLabel(userRole)}.`
}

/** "assistant_manager" reads "Assistant Manager". */
const roleLabel = (role: string) =>
  role
    .replaceAll('_', ' ')
    .split(' ')
    .map((word) => word.charAt(0).toUpperCase() + word.slice(1))
    .join(' ')
