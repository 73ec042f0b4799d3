import type { App } from '#core/App.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { StockTaazgi } from '#data/stock/stock/StockTaazgi.ts'
import { ProductService } from './ProductService.ts'

interface Removal {
  readonly shopId: string | undefined
  readonly ids: readonly string[]
  readonly send: () => Promise<ApiResponse>
}

/** These refusals say that nothing was done, whoever sends it again. */
const CLEAR = [401, 403, 429]

/** Takes products away. It is done when the shop's list has none of them. */
export const saveRemoval = (app: App, saving: SureSave, { shopId, ids, send }: Removal) =>
  app.get(StockTaazgi).after(
    saving.save(
      async () => {
        const answer = await send()
        const { statusCode = 0 } = answer
        const isRefusal = statusCode >= 400 && statusCode < 500 && !CLEAR.includes(statusCode)
        // A browser may have sent it twice by itself: the second try finds nothing, and is refused.
        return isRefusal ? new ApiResponse({ ...answer, statusCode: 409 }) : answer
      },
      async () => {
        const all = await app.get(ProductService).getAll(shopId)
        return all && { isDone: !all.some(({ id }) => ids.includes(id)) }
      },
    ),
  )
