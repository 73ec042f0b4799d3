import type { UserItem } from '#data/people/team/UserItem.ts'
import type { CreateUserRequest } from '#data/people/team/userRequests.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

/** Answers true when somebody was added. */
export const addMemberScreen = defineScreen<object, true>(() => import(`./V2SaathiJodoScreen.tsx`))

/** One member of the team, to look at and to change. */
export const memberSheet = defineScreen<{ member: UserItem }>(() => import(`./V2SaathiSheet.tsx`), {
  as: 'sheet',
})

export interface JoinInput {
  readonly request: CreateUserRequest
  /** What the person joins, in one line. */
  readonly summary: string
  /** Asks the server with the proof of the number. Throws an `ApiException`. */
  readonly onVerified: (idToken: string, makeDefault: boolean) => Promise<void>
}

/** For a number with an account: its holder agrees, and proves it by a code. Answers true when he has joined. */
export const identityJoinSheet = defineScreen<JoinInput, true>(() => import(`./V2IdentityJoinSheet.tsx`), {
  as: 'sheet',
  dismissable: false,
})
