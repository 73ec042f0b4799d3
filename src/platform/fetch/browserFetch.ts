/*
 * Sends with plain `fetch`, or through `XMLHttpRequest` when somebody listens, and then builds the
 * same kind of `Response` from the result.
 */
import type { Fetch } from './Fetch.ts'

/** Only `XMLHttpRequest` tells how much has left, so that it is used where somebody wants to know. */
export const browserFetch: Fetch = (request, onSent) => (onSent ? send(request, onSent) : fetch(request))

/**
 * `Response` throws when one of these is given a body, even an empty one.
 */
const WITHOUT_BODY = [204, 205, 304]

async function send(request: Request, onSent: (bytes: number) => void): Promise<Response> {
  const body = request.body === null ? null : await request.blob()
  // An abort during the reading of the body has already fired, and the listener added below
  // wouldn't hear it.
  request.signal.throwIfAborted()
  return new Promise((answer, fail) => {
    const call = new XMLHttpRequest()
    const abort = () => call.abort()
    request.signal.addEventListener('abort', abort)
    call.open(request.method, request.url)
    call.responseType = 'arraybuffer'
    call.withCredentials = request.credentials === 'include'
    for (const [name, value] of request.headers) call.setRequestHeader(name, value)
    call.upload.onprogress = (event) => onSent(event.loaded)
    call.onload = () =>
      answer(
        new Response(WITHOUT_BODY.includes(call.status) ? null : call.response, {
          status: call.status,
          statusText: call.statusText,
          headers: readHeaders(call.getAllResponseHeaders()),
        }),
      )
    call.onerror = () => fail(new TypeError('No answer came'))
    call.onabort = () => fail(request.signal.reason)
    // Runs after success, error and abort alike, so that a long-lived signal doesn't gather
    // listeners.
    call.onloadend = () => request.signal.removeEventListener('abort', abort)
    call.send(body)
  })
}

function readHeaders(lines: string): Headers {
  const headers = new Headers()
  for (const line of lines.trim().split('\r\n')) {
    const colon = line.indexOf(':')
    // Splits at the first colon only, as values may hold more; no headers at all leave one empty
    // line, skipped here.
    if (colon > 0) headers.append(line.slice(0, colon), line.slice(colon + 1).trim())
  }
  return headers
}
