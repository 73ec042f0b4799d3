import type { EntryId } from '../pending/EntryId.ts'

/**
 * For each write whose repeat would make a second entry, undo what a colleague has changed since, or be refused though the
 * first was taken. By this id the server knows it, and answers both as one.
 */
export const withRequestId = <Body extends object>(body: Body, id: EntryId) => ({ ...body, client_request_id: id })
