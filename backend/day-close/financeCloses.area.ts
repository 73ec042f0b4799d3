/*
 * Takes the money of a day through its last three steps: its sources, the close and the report.
 * `DayClose` remembers which steps were taken and refuses one that comes too early, while the
 * routes here add the check of the night form and the work of closing. The close saves the night's
 * figures in `DayClosings` and draws the PDF from them. That PDF is kept, so later routes give out
 * the same bytes and the same hash.
 */
import { refuse } from '../answers.ts'
import { area } from '../area.ts'
import { DaySources } from '../corrections/DaySources.ts'
import { NightForms, type NightSections } from '../corrections/NightForms.ts'
import { drawRegisterPage } from '../media/drawRegisterPage.ts'
import { pdfOfPhotos } from '../media/pdfOf.ts'
import { DayClosings } from '../sales/DayClosings.ts'
import { Shops } from '../shops/Shops.ts'
import { type DayClose, DayCloses, pdfAnswer } from './DayCloses.ts'

const DAY = '/api/sales/smart-sale/correction-manifests/:group/:day'
/**
 * `closes.at` compares the manifest in the address with the id of the close and answers 404 if
 * they differ.
 */
const CLOSE = `${DAY}/:manifest`

/** The money of a day whose sale is closed: it closes when each figure of the night has its source. */
export default area((api, world) => {
  const closes = world.get(DayCloses)

  // Even this reading adds a close to the list if the group has none for that day yet.
  api.get(DAY, (c) => {
    const { groupId, shopId, day } = closes.at(c)
    return Response.json({ data: { group_id: groupId, shop_id: shopId, business_day: day } })
  })

  /** It may be written anew up to the close, and then needs its sources anew. */
  const nightOf = ({ shopId, day }: DayClose) => {
    const night = world.get(NightForms).latest(shopId, day)
    if (!night || !world.get(DaySources).hasProof(night)) refuse(422, 'The night has figures without a source')
    return night
  }

  const sources = (close: DayClose, state: string) => {
    // Called only for its refusal: without a night form, or with a figure that has no source,
    // nothing is shown or enrolled.
    nightOf(close)
    return { execution_id: close.executionId, revision: close.revision('sources'), state, holds: [] }
  }

  api.get(`${CLOSE}/source-enrollment`, (c) => {
    const close = closes.at(c)
    const { headers } = close.seen('sources')
    return Response.json({ data: sources(close, 'current_sources_preserved_additions_confirmed') }, { headers })
  })

  api.post(`${CLOSE}/enroll-sources`, (c) => {
    const close = closes.at(c)
    // Comes before `take`, so that a refused night leaves the step untaken.
    const data = sources(close, 'source_set_enrolled_closure_pending')
    return Response.json({ data }, { headers: close.take(c, 'sources') })
  })

  api.get(`${CLOSE}/close-preview`, (c) => {
    const close = closes.at(c)
    const { revision, headers } = close.seen('close_finance')
    nightOf(close)
    const data = { business_day: close.day, state: 'ready_for_explicit_close', holds: [], revision }
    return Response.json({ data }, { headers })
  })

  // The night is read only when the PDF is first drawn, which is during the close; later calls
  // neither check nor read it again. In the rows a figure named "cash_total" would appear as
  // "CASH".
  const reportOf = (close: DayClose) =>
    close.report('finance', () => {
      const figures = Object.entries(nightOf(close).figures)
      const rows = figures.map(([name, amount]) => [name.replace('_total', '').toUpperCase(), `${amount}`])
      const shop = world.get(Shops).withId(close.shopId)!
      return pdfOfPhotos([drawRegisterPage(shop.name, { title: `Finance ${close.day}`, heads: ['', 'Amount'], rows })])
    })

  api.post(`${CLOSE}/close`, async (c) => {
    const close = closes.at(c)
    // Must be read before `take`, which records the step. Read afterwards it would be true even
    // for the first close, which would then be answered as a historical receipt.
    const isRepeated = close.has('close_finance')
    // Runs at the first close only. The night is checked once more, and a refusal here leaves the
    // day open, since `take` records the step after the work. The figures are spread last, so they
    // win over a counted section of the same name.
    const headers = close.take(c, 'close_finance', () => {
      const { text, figures } = nightOf(close)
      const { denominations, upi, expenses }: NightSections = JSON.parse(text)
      const counted = { cash_denominations: denominations, upi_breakdown: upi, expenses }
      world.get(DayClosings).save(world.who(c), close.shopId, close.day, { ...counted, ...figures })
    })
    const data = {
      id: close.financeClosureId,
      business_day: close.day,
      state: isRepeated ? 'historical_close_receipt' : 'closed_with_immutable_report',
      revision: close.revision('close_finance'),
      pdf_sha256: (await reportOf(close)).sha256,
      holds: [],
    }
    return Response.json({ data }, { headers })
  })

  const report = (close: DayClose, state: string) => ({
    state,
    pdf_kind: 'finance_only_v1',
    manifest_id: close.id,
    execution_id: close.executionId,
    group_id: close.groupId,
    shop_id: close.shopId,
    business_day: close.day,
    parent_closure_id: close.financeClosureId,
    revision: close.revision('report'),
    holds: [],
  })

  api.get(`${CLOSE}/finance-report`, (c) => {
    const close = closes.at(c)
    const { headers } = close.seen('report')
    return Response.json({ data: report(close, 'ready_for_explicit_finance_report') }, { headers })
  })

  api.post(`${CLOSE}/finance-report`, async (c) => {
    const close = closes.at(c)
    // Repeating this is allowed: the step stays taken and the hash is that of the PDF drawn at the
    // close.
    const headers = close.take(c, 'report')
    const { sha256 } = await reportOf(close)
    return Response.json({ data: { ...report(close, 'immutable_finance_report'), pdf_sha256: sha256 } }, { headers })
  })

  api.get(`${CLOSE}/finance.pdf`, async (c) => {
    const close = closes.at(c)
    // The bytes exist since the close, but they are given out only once the report step has been
    // taken.
    if (!close.has('report')) refuse(404, 'There is no report')
    return pdfAnswer(await reportOf(close), { 'X-Brevanto-Finance-PDF-Kind': 'finance_only_v1' })
  })
})
