import { nextTask } from '../async/nextTask.ts'
import { isJsonObject, listOf, type Read } from '../json/JsonFields.ts'
import { AppLogger } from '../logging/AppLogger.ts'
import { ApiResponse } from './ApiResponse.ts'

/** So many are read before a tap gets its turn. */
const PIECE = 100

/** The list under this key, or the answer when it is the list alone, as older servers send it. */
export const listUnder = (key: string, json: unknown): unknown => (isJsonObject(json) ? json[key] : json)

/** A shop has thousands of products: read in one go they would hold the page. One that can't be read makes it all fail. */
export async function readInPieces<T, Whole>(
  asked: Promise<ApiResponse>,
  key: string,
  readOne: Read<T>,
  whole: (all: readonly T[], json: unknown) => Whole,
  others: 'fail' | 'skip' = 'fail',
): Promise<ApiResponse<Whole>> {
  const answer = await asked
  if (!answer.success) return answer as ApiResponse<never>
  try {
    const found = listUnder(key, answer.data)
    const list: readonly unknown[] = Array.isArray(found) ? found : []
    const read: T[] = []
    for (let at = 0; at < list.length; at += PIECE) {
      if (at > 0) await nextTask()
      read.push(...listOf(readOne, others)(list.slice(at, at + PIECE)))
    }
    return new ApiResponse<Whole>({ ...answer, data: whole(read, answer.data) })
  } catch (error) {
    AppLogger.error(`The ${key} can't be read`, error)
    return new ApiResponse<Whole>({ success: false, reason: 'unreadable', error: String(error) })
  }
}
