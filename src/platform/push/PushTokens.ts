import type { Push } from './Push.ts'

/** Where a phone's tokens come from: the phone service, or the stand-in. */
export type PushTokens = Pick<Push, 'token' | 'deleteToken'>
