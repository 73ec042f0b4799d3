/**
 * For a write whose repeat would make a second entry, or be refused though the first was taken. A browser sends a request
 * again by itself when its line breaks: by this id the server knows it, and answers both as one.
 */
export const withRequestId = <Body extends object>(body: Body) => ({ ...body, client_request_id: crypto.randomUUID() })
