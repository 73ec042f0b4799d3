import type { NoAnswer, Unanswered } from './ServerRequest.ts'

/** Sentences of the server that the user is told in his own language, by how they begin. */
const KNOWN_WORDS = {
  accountTaken: 'username or email already exists',
  phoneTaken: 'phone number already registered',
  notYourShop: 'shop not found or does not belong to your tenant',
  shopNeeded: 'shop_id is required for salesman role',
  wrongLogin: 'invalid credentials',
  unauthorized: 'unauthorized',
  sessionOver: 'session expired',
  tooMany: 'too many requests',
} as const
export type KnownWords = keyof typeof KNOWN_WORDS

/** Within a sentence they mean something else: an expired session of a code is no expired login. */
export const knownWords = (said: string): KnownWords | undefined =>
  (Object.keys(KNOWN_WORDS) as KnownWords[]).find((one) =>
    new RegExp(`(^|[.!?:\\n])\\s*${KNOWN_WORDS[one]}`, 'i').test(said),
  )

/**
 * What a call knows of its failure when the server has no words for the user. `l10n/failures` has a text for each.
 *
 * notSent: a write has certainly not left the phone. changed: it is no longer as the user has seen it. denied: his role may not. hidden: what the server says is for
 * developers. unreadable: there is an answer, and it can't be read.
 */
export type Reason =
  | NoAnswer
  | KnownWords
  | 'notSent'
  | 'tokenRefused'
  | 'denied'
  | 'conflict'
  | 'changed'
  | 'refused'
  | 'hidden'
  | 'unreadable'

/** Why there is no answer. */
export const reasonOf = ({ reason, mayHaveArrived }: Unanswered, isWrite: boolean): Reason =>
  isWrite && reason === 'offline' && !mayHaveArrived ? 'notSent' : reason
