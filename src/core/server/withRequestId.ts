/**
 * For a write whose repeat would make a second entry, or be refused though the first was taken. A browser sends a request
 * again by itself when its line breaks: by this id the server knows it, and answers both as one.
 *
 * `id`: for an entry that may be sent again after a lost answer. Its first try may still be on its way.
 */
export const withRequestId = <Body extends object>(body: Body, id: string = crypto.randomUUID()) => ({
  ...body,
  client_request_id: id,
})
