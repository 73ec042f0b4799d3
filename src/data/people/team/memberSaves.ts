import type { App } from '#core/App.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import type { ApiException } from '#core/server/ApiException.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import type { UserItem } from '#data/people/team/UserItem.ts'
import { everybody, UserManagementProvider } from '#data/people/team/UserManagementProvider.ts'
import { UserManagementService } from '#data/people/team/UserManagementService.ts'
import type { UpdateUserRequest } from '#data/people/team/userRequests.ts'

/** As the server has it now; undefined when it can't be had. */
export const wholeTeam = async (app: App): Promise<readonly UserItem[] | undefined> =>
  (await everybody(app.get(UserManagementService)))?.users

/** What a `SureSave` needs to know of a change to the team. */
export const answerOf = (isDone: boolean, failure: ApiException | undefined): ApiResponse =>
  isDone ? ApiResponse.done() : (failure?.answer ?? new ApiResponse({ success: false }))

/** Changes somebody once, whatever becomes of the answer. */
export async function changeMember(app: App, saving: SureSave, id: string, changes: UpdateUserRequest) {
  const team = app.get(UserManagementProvider)
  const end = await saving.save(
    async (requestId) => answerOf(await team.updateUser(id, changes, requestId), team.lastException),
    async () => {
      const users = await wholeTeam(app)
      const now = users?.find((user) => user.id === id)
      return users && { isDone: now !== undefined && isChanged(now, changes) }
    },
  )
  // Also after a failure: without an answer, nobody knows what the server has done.
  void team.loadTeam()
  return end
}

export async function removeFromTeam(app: App, saving: SureSave, id: string) {
  const team = app.get(UserManagementProvider)
  const end = await saving.save(
    async () => answerOf(await team.deleteUser(id), team.lastException),
    async () => {
      const users = await wholeTeam(app)
      return users && { isDone: !users.some((user) => user.id === id) }
    },
  )
  void team.loadTeam()
  return end
}

const COMPARED = ['firstName', 'lastName', 'email', 'phone', 'role', 'isActive', 'salary'] as const

/** Only a salesman has one shop. */
function isChanged(now: UserItem, changes: UpdateUserRequest): boolean {
  const { profileImage, certificateImage, ...listed } = changes
  // Photos aren't listed: alone they leave nothing to tell it by.
  if ((profileImage || certificateImage) && Object.keys(listed).length === 0) return false
  const isOfShop = now.role !== 'salesman' || changes.shopId === undefined || changes.shopId === now.shopId
  // Also none too many: one that was taken away would stay his.
  const areOfShops = !changes.shopIds || new Set(changes.shopIds).symmetricDifference(new Set(now.shopIds)).size === 0
  const isSame = COMPARED.every((key) => changes[key] === undefined || changes[key] === now[key])
  return isSame && isOfShop && areOfShops
}
