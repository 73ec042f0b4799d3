import { AppLogger } from '../logging/AppLogger.ts'
import { ApiResponse } from '../server/ApiResponse.ts'
import { isRefusal, isRefusalOfEntry } from '../server/isRefusal.ts'

interface OneTry {
  /** The same has left before, and may still arrive. */
  readonly mayBeDone: boolean
  readonly send: () => Promise<ApiResponse>
  /** undefined: nobody can say. */
  readonly isDone: () => Promise<boolean | undefined>
  /** A first try is refused as well by a fault of the server, once it is seen that nothing was done. */
  readonly endsByFault?: boolean
}

/** Sends a write, and finds out how that has ended. An answer of the server says why it was refused. */
export async function tryOnce({
  mayBeDone,
  send,
  isDone,
  endsByFault,
}: OneTry): Promise<'saved' | 'unknown' | ApiResponse> {
  const answer = await send().catch((error) => {
    AppLogger.error('Nobody knows whether this was sent', error)
    return new ApiResponse({ success: false })
  })
  const { success, mayHaveArrived, statusCode } = answer
  if (success) return 'saved'
  // The one before may still arrive: only a clear answer about this very entry ends the doubt.
  if (!mayHaveArrived) return mayBeDone ? 'unknown' : answer
  // A browser repeats a write by itself when its line breaks: the conflict may be with this very entry.
  if (!mayBeDone && isRefusal(statusCode) && statusCode !== 409) return answer
  const isThere = await isDone()
  if (isThere) return 'saved'
  const isClear = isRefusalOfEntry(statusCode) || (!mayBeDone && endsByFault && isFault(statusCode))
  return isThere === false && isClear ? answer : 'unknown'
}

/** A gateway only says that no answer came. */
const isFault = (status = 0) => status >= 500 && status !== 502 && status !== 504
