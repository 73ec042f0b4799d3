declare const isMadeHere: unique symbol

/**
 * The name of one entry, from its first letter until its end is known. It goes along with each try, also after a restart:
 * by it the server books a first try that comes late as one with the next.
 */
export type EntryId = string & { readonly [isMadeHere]: true }

/** To be made once for all tries: what has another one at each would be booked twice. `Entry`, `SureSave` and `Action` do so. */
export const newEntryId = () => crypto.randomUUID() as EntryId

/** What a draft or a kept attempt brings back. */
export const keptEntryId = (id: string): EntryId => id as EntryId

/**
 * For a call that nobody repeats, such as a ringing phone. A browser still does when its line breaks, and the server must
 * answer both as one.
 */
export const idNeverSentAgain = newEntryId
