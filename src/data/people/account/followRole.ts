import { runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { readRole } from '#core/access/roles.ts'
import { ChatApi } from '#data/chat/chat/ChatApi.ts'
import { groupInfo } from '#data/chat/chat/groupCalls.ts'
import { AuthProvider } from './AuthProvider.ts'

/**
 * The server has just named the signed-in person's role. The phone knows that of his sign-in, which may be months ago:
 * who was made manager since would find no button for it, and who no longer is would fill in forms to be refused.
 */
export function followRole(app: App, told: string) {
  const auth = app.get(AuthProvider)
  const { user } = auth
  const role = readRole(told)
  if (!user || !role || readRole(user.role) === role) return
  runInAction(() => {
    auth.user = { ...user, role }
  })
  void app.session.changeUser({ userRole: role })
}

/** Who belongs to a group. No other call names one's own role. */
export async function membersOf(app: App, groupId: string) {
  const answer = await groupInfo(app.get(ChatApi), groupId)
  const me = answer.value?.members.find(({ isMe, userId }) => isMe && userId === app.session.getUserId())
  if (me) followRole(app, me.role)
  return answer
}
