import { ApiResponse } from '#core/server/ApiResponse.ts'
import type { ChatApiResult } from './ChatApi.ts'

/** How a call of the chat has ended, for a `Load` or a `SureSave`. */
export const responseOf = <T>({ value, status, said, reason, mayHaveArrived }: ChatApiResult<T>): ApiResponse<T> =>
  new ApiResponse<T>({
    success: value !== undefined,
    ...(value !== undefined && { data: value }),
    ...(status > 0 && { statusCode: status }),
    ...(said !== undefined && { said }),
    ...(reason && { reason }),
    ...(mayHaveArrived !== undefined && { mayHaveArrived }),
  })
