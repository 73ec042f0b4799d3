/**
 * For a write that makes something new. A browser sends a request again by itself when its line breaks: by this id the
 * server knows the second one, and books both as one.
 */
export const withRequestId = <Body extends object>(body: Body) => ({ ...body, client_request_id: crypto.randomUUID() })
