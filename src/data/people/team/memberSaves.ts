import type { App } from '#core/App.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import type { ApiException } from '#core/server/ApiException.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { fullNameOf, type UserItem } from '#data/people/team/UserItem.ts'
import { everybody, UserManagementProvider } from '#data/people/team/UserManagementProvider.ts'
import { UserManagementService } from '#data/people/team/UserManagementService.ts'
import type { CreateUserRequest, UpdateUserRequest } from '#data/people/team/userRequests.ts'

/** As the server has it now; undefined when it can't be had. */
export const wholeTeam = async (app: App): Promise<readonly UserItem[] | undefined> =>
  (await everybody(app.get(UserManagementService)))?.users

/** What a `SureSave` needs to know of a change to the team. */
export const answerOf = (isDone: boolean, failure: ApiException | undefined): ApiResponse =>
  isDone ? ApiResponse.done() : (failure?.answer ?? new ApiResponse({ success: false }))

/**
 * The same changes, with only those shops given and taken that the user has ticked and unticked himself: the list as he
 * saw it would give back what a colleague has taken away since.
 */
export async function uponShopsNow(app: App, seen: UserItem, changes: UpdateUserRequest): Promise<UpdateUserRequest> {
  const { shopIds: chosen, role } = changes
  const now = chosen && role === undefined && (await wholeTeam(app))?.find(({ id }) => id === seen.id)
  if (!now) return changes
  const isSeen = (id: string) => seen.shopIds.includes(id)
  const kept = now.shopIds.filter((id) => chosen.includes(id) || !isSeen(id))
  const given = chosen.filter((id) => !isSeen(id))
  return { ...changes, shopIds: [...new Set([...kept, ...given])].sort() }
}

/** Changes somebody once, whatever becomes of the answer. `seen`: as the form began with him. */
export async function changeMember(app: App, saving: SureSave, seen: UserItem, changes: UpdateUserRequest) {
  const team = app.get(UserManagementProvider)
  const { id } = seen
  let sent = changes
  const end = await saving.save(
    async (requestId) => {
      sent = await uponShopsNow(app, seen, changes)
      // While the team was read, somebody else may have signed in.
      if (!saving.isCurrent) return ApiResponse.notSent()
      return answerOf(await team.updateUser(id, sent, requestId), team.lastException)
    },
    async () => {
      const users = await wholeTeam(app)
      const now = users?.find((user) => user.id === id)
      return users && { isDone: now !== undefined && isChanged(now, sent) }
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

function isChanged(now: UserItem, changes: UpdateUserRequest): boolean {
  const { profileImage, certificateImage, ...listed } = changes
  // Photos aren't listed: alone they leave nothing to tell it by.
  if ((profileImage || certificateImage) && Object.keys(listed).length === 0) return false
  return COMPARED.every((key) => changes[key] === undefined || changes[key] === now[key]) && isOfShops(now, changes)
}

/** Whether he is as this request would have made him. Servers tidy names, and not every list tells a salary. */
export function isMadeBy(request: CreateUserRequest, now: UserItem): boolean {
  const { role, isActive, salary } = request
  const nameOf = (one: Pick<UserItem, 'firstName' | 'lastName'>) => fullNameOf(one).replace(/\s/g, '').toLowerCase()
  const isPaid = salary === undefined || now.salary === undefined || salary === now.salary
  return (
    nameOf(now) === nameOf(request) &&
    now.role === role &&
    now.isActive === isActive &&
    isPaid &&
    isOfShops(now, request)
  )
}

/** Only a salesman has one shop. */
function isOfShops(now: UserItem, changes: Pick<UpdateUserRequest, 'shopId' | 'shopIds'>): boolean {
  const isOfShop = now.role !== 'salesman' || changes.shopId === undefined || changes.shopId === now.shopId
  // Also none too many: one that was taken away would stay his.
  const areOfShops = !changes.shopIds || new Set(changes.shopIds).symmetricDifference(new Set(now.shopIds)).size === 0
  return isOfShop && areOfShops
}
