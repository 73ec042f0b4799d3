import { InApp } from '#core/InApp.ts'
import { ChatApi } from '#data/chat/chat/ChatApi.ts'
import { postCashCount } from '#data/money/day-reports/declarationCalls.ts'
import type { CashCountDraft } from './CashCountDraft.ts'
import { type CashCountReceipt, parseCashCountReceipt } from './CashCountReceipt.ts'
import type { CashCountScope } from './CashCountScope.ts'

/** Sends counts to the server, which recognises each by its id: the same count may be sent as often as one likes. */
export class CashCountApi extends InApp {
  readonly #chat = this.app.get(ChatApi)

  /**
   * `generation`: the session in which the count was begun. Answers undefined when nobody knows whether it has arrived.
   */
  async record(
    scope: CashCountScope,
    draft: CashCountDraft,
    generation: number,
  ): Promise<CashCountReceipt | undefined> {
    if (!draft.isValid) return undefined
    const json = { ...draft.toJson(), shop_id: scope.shopId }
    const { value } = await postCashCount(this.#chat, scope.groupId, json, generation)
    return value && parseCashCountReceipt(value, scope, draft)
  }
}
