import { InApp } from '#core/InApp.ts'
import type { JsonObject } from '#core/json/JsonFields.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { ChatApi, type ChatApiResult } from '#data/chat/chat/ChatApi.ts'
import {
  dailyDeclarations,
  postDailyDeclaration,
  reviewDailyDeclaration,
} from '#data/money/day-reports/declarationCalls.ts'
import { type DeclDraft, matchesDraft } from './DeclDraft.ts'
import { type DeclReceipt, readDeclReceipt, readDeclReceipts } from './DeclReceipt.ts'
import { type DeclOutcome, declOutcome } from './declOutcome.ts'
import { LastReport } from './LastReport.ts'
import { PendingDeclarations } from './PendingDeclarations.ts'

export interface DeclListResult {
  readonly outcome: DeclOutcome
  readonly receipts: readonly DeclReceipt[]
}

export interface DeclSubmitResult {
  readonly outcome: DeclOutcome
  /** Only for a report that was recorded. */
  readonly receipt?: DeclReceipt
}

interface DeclDecision {
  readonly isSeen: boolean
  readonly note: string
  /** By this id the server recognises the same decision when it is sent again. */
  readonly clientReviewId: string
}

/** What the staff report of a day's money, kept in the shop's sales group. These reports book nothing. */
export class DailyDeclarationService extends InApp {
  readonly #chat = this.app.get(ChatApi)
  readonly #session = this.app.session
  readonly #pending = this.app.get(PendingDeclarations)
  readonly #last = this.app.get(LastReport)

  async list(groupId: string, day: IsoDay): Promise<DeclListResult> {
    const answer = await dailyDeclarations(this.#chat, groupId, day)
    if (!answer.value) return { outcome: outcomeOf(answer), receipts: [] }
    return { outcome: 'recorded', receipts: readDeclReceipts(answer.value) }
  }

  /**
   * `generation`: the session in which the user has tapped. Only a receipt of exactly this draft proves that the report
   * is recorded. Until then the same draft may be sent again.
   */
  async submit(groupId: string, draft: DeclDraft, generation = this.#session.generation): Promise<DeclSubmitResult> {
    const { shopId, businessDate } = draft.fields
    const [tenantId, actorId] = [this.#session.getTenantId(), this.#session.getUserId()]
    if (!this.#isOf(generation)) return { outcome: 'sessionChanged' }
    if (!tenantId || !actorId) return { outcome: 'forbidden' }
    try {
      const scope = { tenantId, actorId, shopId, businessDate }
      const end = await this.#pending.sendOnce(scope, draft, async (clientId) => {
        const result = await this.#send(groupId, draft, { clientId, actorId, generation })
        return { result, hasEnded: result.outcome !== 'uncertain' && result.outcome !== 'sessionChanged' }
      })
      return end?.result ?? { outcome: 'uncertain' }
    } catch (error) {
      AppLogger.error("A day's report could not be sent", error)
      return { outcome: 'uncertain' }
    }
  }

  async #send(
    groupId: string,
    draft: DeclDraft,
    { clientId, actorId, generation }: { clientId: string; actorId: string; generation: number },
  ): Promise<DeclSubmitResult> {
    if (!(await this.#session.getToken()) || !this.#isOf(generation)) return { outcome: 'sessionChanged' }
    const answer = await postDailyDeclaration(this.#chat, groupId, draft.toSubmitBody(clientId), generation)
    if (!this.#isOf(generation)) return { outcome: 'sessionChanged' }
    if (!answer.value) return { outcome: outcomeOf(answer) }
    const { state, receipt: json } = answer.value
    const receipt = state === 'declaration_recorded_only' ? readDeclReceipt(json) : undefined
    const isProved =
      receipt?.groupId === groupId && receipt.actorId === actorId && matchesDraft(receipt, draft, clientId)
    if (!isProved) return { outcome: 'uncertain' }
    // An earlier try had arrived, and his other phone has replaced it since: told as recorded, these figures count nowhere.
    if (receipt.superseded) return { outcome: 'versionConflict' }
    this.#last.keep(receipt)
    return { outcome: 'recorded', receipt }
  }

  async review(groupId: string, { id, version }: DeclReceipt, decision: DeclDecision): Promise<DeclOutcome> {
    const note = decision.note.trim()
    const answer = await reviewDailyDeclaration(this.#chat, groupId, id, {
      client_review_id: decision.clientReviewId,
      expected_version: version,
      decision: decision.isSeen ? 'acknowledged' : 'questioned',
      ...(note && { note }),
    })
    if (!answer.value) return outcomeOf(answer)
    return answer.value.state === 'review_recorded_only' ? 'recorded' : 'uncertain'
  }

  #isOf = (generation: number): boolean => generation === this.#session.generation
}

const outcomeOf = ({ status, code }: ChatApiResult<JsonObject>): DeclOutcome => declOutcome(status, code)
