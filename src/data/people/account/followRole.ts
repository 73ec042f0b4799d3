import { runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { PermissionProvider } from '#core/access/PermissionProvider.ts'
import { readRole } from '#core/access/roles.ts'
import { AuthProvider } from './AuthProvider.ts'

/**
 * The server has just named the signed-in person's role. The phone knows that of his sign-in, which may be months ago:
 * who was made manager since would find no button for it, and who no longer is would fill in forms to be refused.
 */
export function followRole(app: App, told: string) {
  const auth = app.get(AuthProvider)
  const { user } = auth
  const role = readRole(told)?.id
  if (!user || !role || readRole(user.role)?.id === role) return
  runInAction(() => {
    auth.user = { ...user, role }
  })
  app.get(PermissionProvider).applyUser(role, user.tenantId)
  void app.session.changeUser({ userRole: role })
}
