import type { App } from '#core/App.ts'
import { isSha256 } from '#core/ids/sha256.ts'
import { isUuid } from '#core/ids/uuid.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { parseJson } from '#core/json/parseJson.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { soonOrNever } from '#core/server/soonOrNever.ts'
import { PENDING_WRITES_BOX } from '#core/session/PuraniAppSafai.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { isRevisionTag } from '#data/desk/corrections/CorrectionClient.ts'
import { CorrectionReplyFailure, failUnless } from '#data/desk/corrections/CorrectionReplyFailure.ts'
import { SavedStep } from '#data/desk/corrections/SavedStep.ts'
import type { CorrectionCloseClient } from './CorrectionCloseClient.ts'
import { type Close, type CloseWord, closeStepsOf, takeCloseStep } from './closeSteps.ts'
import { dinHaal } from './V2DinHaal.ts'

const SALE_ONLY = 'sale-only-close-v1'

/** How far a day's close has come, on the disk: whoever opens it again goes on there. */
export class CloseProgress {
  private readonly client: CorrectionCloseClient
  private readonly saved: SavedStep

  constructor(app: App, client: CorrectionCloseClient, businessDay: string) {
    this.client = client
    const { groupId, shopId, userId, saleOnly } = client.opening
    const contract = saleOnly ? SALE_ONLY : 'same-sale-finance-close-v1'
    const identity = `${groupId}/${shopId}/${businessDay}`
    const key = `${contract}/${client.client.tenantId}/${userId}/${identity}`
    this.saved = new SavedStep(app, client.client, { key, identity })
  }

  async save(close: Close): Promise<void> {
    await this.write(close)
  }

  /** The server has refused this step as outdated. Repeated with the same revision, it would be refused for ever. */
  async refused(close: Close): Promise<void> {
    const at = closeStepsOf(this.client.opening)[close.at]?.afterRefusal
    if (at) await this.write({ ...close, at, previewTag: undefined }, { refused: true })
  }

  /** undefined: nothing to go on with. */
  async restore(close: Close): Promise<Close | undefined> {
    const saved = await this.saved.read()
    // An enrolment begins anew, as on another phone.
    if (!saved || saved.stage === 'enroll') return undefined
    const restored = this.read(saved, close)
    if (restored.at !== 'execute' || saved.refused !== true) return restored
    // Whether the sale was booked at the first try is known to the server alone.
    const booked = { ...restored, at: 'close_preview' } as const
    const isBooked = await takeCloseStep(this.client, booked).then(
      () => true,
      (error) => {
        if (error instanceof CorrectionReplyFailure) return false
        throw error
      },
    )
    this.client.client.guard()
    return isBooked ? booked : restored
  }

  private read(saved: JsonObject, close: Close): Close {
    const { saleOnly } = this.client.opening
    const { manifest, manifest_tag, stage, tag = null, pdf_sha = null, execution, finance_closure = null } = saved
    const steps = Object.keys(closeStepsOf(this.client.opening)) as CloseWord[]
    const at = ([...steps, 'closed'] as const).find((word) => word === stage)
    failUnless(at !== undefined && isUuid(manifest) && isRevisionTag(manifest_tag), 'held')
    failUnless(tag === null || isRevisionTag(tag), 'held')
    const pdfSha256 = isSha256(pdf_sha) ? pdf_sha : undefined
    failUnless(at !== 'closed' || pdfSha256 !== undefined, 'held')
    const restored = { ...close, at, manifestId: manifest, manifestTag: manifest_tag, pdfSha256 }
    if (saleOnly) return { ...restored, previewTag: tag ?? undefined }
    const isReport = at === 'finance_report_preview' || at === 'finance_report' || at === 'closed'
    failUnless(manifest === close.manifestId && execution === close.executionId, 'held')
    failUnless(!isReport || isUuid(finance_closure), 'held')
    const financeClosureId = isUuid(finance_closure) ? finance_closure : undefined
    return { ...restored, previewTag: tag ?? undefined, financeClosureId }
  }

  private async write(close: Close, more: JsonObject = {}): Promise<void> {
    const { manifestId, manifestTag, previewTag, pdfSha256, at, executionId, financeClosureId } = close
    await this.saved.write({
      manifest: manifestId ?? null,
      manifest_tag: manifestTag ?? null,
      tag: previewTag ?? null,
      stage: at,
      pdf_sha: pdfSha256 ?? null,
      ...(!this.client.opening.saleOnly && {
        execution: executionId ?? null,
        finance_closure: financeClosureId ?? null,
      }),
      ...more,
    })
  }
}

/** Whether somebody has closed the day's sale on this phone, in whichever group. */
async function isClosedHere({ platform, session }: App, shopId: string, day: IsoDay): Promise<boolean> {
  const own = `${SALE_ONLY}/${session.getTenantId()}/${session.getUserId()}/`
  const saved = await platform.boxes.open(PENDING_WRITES_BOX).withPrefix(own)
  return saved.some(([key, text]) => {
    const step = key.endsWith(`/${shopId}/${day}`) && typeof text === 'string' ? parseJson(text) : undefined
    return isJsonObject(step) && step.stage === 'closed'
  })
}

/**
 * As far as anybody can say: the server tells it only once the day's money is closed, too. That its sale alone is, lies on
 * the phone that has closed it.
 */
export async function isSaleClosed(app: App, shopId: string, day: IsoDay): Promise<boolean> {
  if (await isClosedHere(app, shopId, day).catch(() => false)) return true
  const state = await soonOrNever(app.platform.clock, dinHaal(app.get(ApiClient), shopId, day))
  return state?.status === 'closed'
}
