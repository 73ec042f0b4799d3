/*
 * Sends a request under one time limit for the response and another for its body, and turns what
 * happens into an `Answer` or an `Unanswered`. Time-outs and the caller's signal meet in one
 * `AbortController`; each wait is raced against its abort, so a `fetch` or read that hangs can't
 * hold the call. `mayHaveArrived` tells the caller whether the server may have acted on the
 * request.
 */
import type { Platform } from '#platform/Platform.ts'
import { Answer } from './Answer.ts'
import type { NoAnswer, ServerReply, Unanswered } from './ServerRequest.ts'

export type Line = Pick<Platform, 'fetch' | 'clock' | 'connectivity'>

interface Exchange {
  readonly headSeconds?: number
  readonly bodySeconds?: number
  readonly maxBytes?: number
  readonly signal?: AbortSignal
  readonly onSent?: (bytes: number) => void
}

export const unanswered = (reason: NoAnswer, mayHaveArrived: boolean): Unanswered => ({
  answered: false,
  reason,
  mayHaveArrived,
})

/** Sends one request and reads its answer. The only place that calls the phone's `fetch`. */
export async function exchange(line: Line, url: URL, init: RequestInit, limits: Exchange): Promise<ServerReply> {
  const { clock, connectivity } = line
  const wasOffline = connectivity.kind === 'none'
  const stop = new AbortController()
  let reason: NoAnswer | undefined
  let cancelTimer = () => {}
  const stopped = new Promise<never>((_, reject) => {
    stop.signal.addEventListener('abort', () => reject(stop.signal.reason), { once: true })
  })
  stopped.catch(() => {})
  // The first cause wins: a time-out that comes after the caller has stopped still reads
  // 'stopped'.
  const end = (why: NoAnswer) => {
    reason ??= why
    stop.abort()
  }
  // Each call replaces the running timer, so the limit counts from the last sign of progress. An
  // infinite limit sets no timer.
  const allow = (seconds: number) => {
    cancelTimer()
    cancelTimer = Number.isFinite(seconds) ? clock.after(seconds * 1000, () => end('timeout')) : () => {}
  }
  const endByCaller = () => end('stopped')
  // A signal that has already aborted fires no more events, so it is checked here. Nothing was
  // sent, hence `false`.
  if (limits.signal?.aborted) return unanswered('stopped', false)
  limits.signal?.addEventListener('abort', endByCaller)

  const { headSeconds = 20, bodySeconds = 20, maxBytes = Number.POSITIVE_INFINITY, onSent } = limits
  // a large photo on a slow line is no time-out while it still moves
  const heardSent = (bytes: number) => {
    allow(headSeconds)
    onSent?.(bytes)
  }
  const request = new Request(url, { ...init, signal: stop.signal })
  try {
    allow(headSeconds)
    const watchesSending = onSent || init.body instanceof FormData
    const response = await Promise.race([line.fetch(request, watchesSending ? heardSent : undefined), stopped])
    allow(bodySeconds)
    const bytes = await Promise.race([readBytes(response, maxBytes, () => allow(bodySeconds)), stopped])
    if (!bytes) {
      stop.abort()
      return unanswered('tooLarge', true)
    }
    return new Answer({ status: response.status, headers: response.headers, bytes })
  } catch {
    // Without a reason the failure counts as 'offline'. Only a phone with no network both before
    // and after is taken not to have sent anything.
    return unanswered(reason ?? 'offline', Boolean(reason) || !(wasOffline && connectivity.kind === 'none'))
  } finally {
    cancelTimer()
    limits.signal?.removeEventListener('abort', endByCaller)
  }
}

async function readBytes(
  response: Response,
  maxBytes: number,
  onPart: () => void,
): Promise<Uint8Array<ArrayBuffer> | undefined> {
  // A missing header counts as 0, so the parts are measured below as well.
  if (Number(response.headers.get('Content-Length')) > maxBytes) return undefined
  const chunks: Uint8Array<ArrayBuffer>[] = []
  let size = 0
  const reader = response.body?.getReader()
  for (let part = await reader?.read(); part && !part.done; part = await reader?.read()) {
    size += part.value.length
    if (size > maxBytes) return undefined
    chunks.push(part.value)
    onPart()
  }
  // Joined by hand: a `Blob` would do it in another process, which takes milliseconds for each call on a busy phone.
  const bytes = new Uint8Array(size)
  let place = 0
  for (const chunk of chunks) {
    bytes.set(chunk, place)
    place += chunk.length
  }
  return bytes
}
