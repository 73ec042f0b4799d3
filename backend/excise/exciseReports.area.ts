/*
 * Lists the daily stock reports, makes one for a shop and day, and marks one as uploaded.
 * ExciseReports holds the reports and decides what may still change; reportJson turns the register
 * lines into sums by kind of drink at each answer.
 */
import { businessToday, readIsoDay } from '#core/time/businessDay.ts'
import { localMidnight } from '#core/time/wireTime.ts'
import { fieldsOf, mayOnly, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { Shops } from '../shops/Shops.ts'
import { breakdown, type ExciseReport, ExciseReports } from './ExciseReports.ts'
import { Licences } from './Licences.ts'
import { KEEPS_EXCISE } from './roles.ts'
import { FEE_PER_BOTTLE } from './SecurityCodes.ts'

const PATH = '/api/excise/daily-reports'

export default area((api, world) => {
  // Made when first asked for: the figures of ten days would slow every start.
  const reports = () => world.get(ExciseReports)
  const json = (report: ExciseReport) => reportJson(report, world.get(Licences))
  // The register lines are left out here, and only the other fields of each report are shown.
  world.shows('excise_reports', () => reports().all.map(({ lines: _, ...rest }) => rest))

  api.get(PATH, (c) => Response.json(reports().seenBy(world.who(c)).map(json)))

  api.post(`${PATH}/auto-generate`, async (c) => {
    const me = world.who(c)
    mayOnly(me, KEEPS_EXCISE, 'make excise reports')
    const fields = await fieldsOf(c)
    const shop = world.get(Shops).of(me, fields.shop_id)
    // Only the first ten characters are read, so a date with a time behind it is accepted.
    const day = readIsoDay(textOf(fields, 'report_date').slice(0, 10)) ?? refuse(422, 'report_date is no date')
    if (day > businessToday(world.clock.now())) refuse(422, 'This day is still to come')
    // Asking again for the same shop and day gives the same report with 200 instead of 201. Its
    // lines are read anew from the register until it is uploaded; after that they stay.
    const { report, isNew } = reports().make(shop, day)
    return Response.json(json(report), { status: isNew ? 201 : 200 })
  })

  /** A repeat answers the same and files nothing. */
  api.post(`${PATH}/:id/upload-to-portal`, (c) => {
    const me = world.who(c)
    mayOnly(me, KEEPS_EXCISE, 'upload excise reports')
    // Searched among the reports of the user's shops, so one of another shop is 404.
    const report = reports().withId(me, c.req.param('id'))
    reports().upload(report)
    return Response.json(json(report))
  })
})

function reportJson({ id, shopId, day, lines, ...report }: ExciseReport, licences: Licences) {
  // Bottles of every kind count for the fee: 12 sold make 12 * 50 = 600.
  const sold = lines.reduce((sum, { sale }) => sum + sale, 0)
  return {
    id,
    shop_id: shopId,
    license_id: licences.all.find((one) => one.shopId === shopId)?.id ?? '',
    report_date: localMidnight(day),
    opening_stock: breakdown(lines, ({ opening }) => opening),
    stock_lifted: breakdown(lines, ({ receipt }) => receipt),
    sales: breakdown(lines, ({ sale }) => sale),
    // The shops' books know no bottle that goes back.
    returns: breakdown([], () => 0),
    closing_stock: breakdown(lines, ({ closing }) => closing),
    consideration_fee_paid: sold * FEE_PER_BOTTLE,
    uploaded_to_portal: report.uploadedAt !== null,
    upload_attempts: report.attempts,
    upload_timestamp: report.uploadedAt?.toISOString() ?? null,
    sms_confirmation: report.sms,
    portal_response: report.uploadedAt ? 'ACCEPTED' : null,
  }
}
