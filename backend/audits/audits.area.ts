/*
 * Serves audits over HTTP on top of the `Audits` that `world` holds. Each handler goes through
 * `asking` before it looks anything up, then works on the live audit or schedule and answers it in
 * snake case through `auditJson` or `scheduleJson`. A count runs from start, through cash figures,
 * inventory figures or both, to complete or cancel. Ended audits still answer a repeat of the same
 * request, so a phone that sends twice gets the audit and not a conflict.
 */
import type { Context } from 'hono'
import { sameJson } from '#core/json/sameJson.ts'
import { done, fieldsOf, mayOnly, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { CashBook } from '../cash/CashBook.ts'
import { typedPdf } from '../chat/typedPdf.ts'
import { ExportedFiles, tableFile } from '../finance/ExportedFiles.ts'
import { fullName } from '../people/People.ts'
import { Shops } from '../shops/Shops.ts'
import { skuOf } from '../stock/products.area.ts'
import { Shelves } from '../stock/Shelves.ts'
import { AUDIT_TYPES, type Audit, Audits, type Schedule } from './Audits.ts'

const PATH = '/api/audits'

export default area((api, world) => {
  const audits = world.get(Audits)
  const asking = (c: Context) => {
    const me = world.who(c)
    mayOnly(me, ['manager', 'owner', 'admin'], 'audit shops')
    return me
  }
  const files = new ExportedFiles(api, `${PATH}/reports/files`, asking)
  /** Of the shop that was asked for, else of all his. */
  const ofShop = <T extends { readonly shopId: string }>(c: Context, all: readonly T[]): T[] => {
    const asked = c.req.query('shop_id')
    // An absent or empty `shop_id` means no filter. That is enough because the callers pass lists
    // already cut to the person's shops; a shop that is named goes through `Shops` together with
    // whoever asks.
    const shopId = asked && world.get(Shops).of(asking(c), asked).id
    return all.filter((one) => !shopId || one.shopId === shopId)
  }
  const shopNamed = (id: string) => world.get(Shops).withId(id)?.name ?? ''
  // Absent values become null because JSON would drop an undefined key altogether. An audit that
  // never began has no start, so its planned time stands in as `created_at`.
  const auditJson = (audit: Audit) => ({
    id: audit.id,
    shop_id: audit.shopId,
    shop_name: shopNamed(audit.shopId),
    type: audit.type,
    status: audit.status,
    auditor_id: audit.auditor?.id ?? null,
    auditor_name: audit.auditor ? fullName(audit.auditor) : null,
    scheduled_at: audit.scheduledAt.toISOString(),
    started_at: audit.startedAt?.toISOString() ?? null,
    completed_at: audit.completedAt?.toISOString() ?? null,
    cash_audit: audit.cash ?? null,
    inventory_audit: audit.stock ?? null,
    notes: audit.notes ?? null,
    photo_urls: null,
    created_at: (audit.startedAt ?? audit.scheduledAt).toISOString(),
  })
  const scheduleJson = (one: Schedule) => ({
    id: one.id,
    shop_id: one.shopId,
    shop_name: shopNamed(one.shopId),
    type: one.type,
    frequency: one.frequency,
    day_of_week: null,
    day_of_month: null,
    time_of_day: one.time,
    is_active: one.isActive,
    next_scheduled_at: one.next.toISOString(),
    created_at: one.createdAt.toISOString(),
    updated_at: one.updatedAt?.toISOString() ?? null,
  })

  api.get(`${PATH}/sessions`, (c) => {
    const { type, status, limit = '20', offset = '0' } = c.req.query()
    const found = ofShop(c, audits.seenBy(asking(c))).filter(
      (one) => (!type || one.type === type) && (!status || one.status === status),
    )
    // Query values are text, so both are made numbers before the sum: '20' + '20' would give
    // '2020', not 40.
    return done({ sessions: found.slice(Number(offset), Number(offset) + Number(limit)).map(auditJson) })
  })

  api.post(`${PATH}/sessions/start`, async (c) => {
    const me = asking(c)
    const fields = await fieldsOf(c)
    const shopId = world.get(Shops).of(me, fields.shop_id).id
    const type = AUDIT_TYPES.find((one) => one === fields.type) ?? refuse(422, 'Unknown type')
    const scheduleId = textOf(fields, 'schedule_id') || undefined
    // The schedule has to be of the very shop that is being counted. One from another of his shops
    // gets the same 404 as an unknown id.
    const isHis = audits.schedulesOf(me).some((one) => one.id === scheduleId && one.shopId === shopId)
    if (scheduleId && !isHis) refuse(404, 'No such schedule')
    return done(auditJson(audits.start(me, { shopId, type, scheduleId, notes: textOf(fields, 'notes') || undefined })))
  })

  // Each row holds the last part of the path, the field of `Audit` that takes the figures, and the
  // one type that refuses them. A combined audit is neither `other`, so it takes both steps.
  // Inventory figures lie under `stock`.
  for (const [step, key, other] of [
    ['cash', 'cash', 'inventory'],
    ['inventory', 'stock', 'cash'],
  ] as const) {
    api.post(`${PATH}/sessions/:id/${step}`, async (c) => {
      const audit = audits.own(asking(c), c.req.param('id'))
      const figures = await fieldsOf(c)
      // Has to be compared before the figures are stored. Equal figures sent again after the end
      // are answered as before; different ones get the 409.
      const isRepeat = sameJson(audit[key], figures)
      if (audit.status !== 'in_progress' && !isRepeat) refuse(409, 'This audit has ended')
      if (audit.type === other) refuse(422, 'This audit counts something else')
      if (step === 'cash' && !addsUp(figures)) refuse(422, 'The figures do not add up')
      // Replaces the earlier figures whole; nothing is merged, so a correction must send every
      // field again.
      audit[key] = figures
      return done(auditJson(audit))
    })
  }

  for (const [step, end] of [
    ['complete', 'completed'],
    ['cancel', 'cancelled'],
  ] as const) {
    api.post(`${PATH}/sessions/:id/${step}`, async (c) => {
      const audit = audits.own(asking(c), c.req.param('id'))
      const fields = await fieldsOf(c)
      // Leaves before notes and `end` are touched, so a second request neither shifts
      // `completedAt` nor moves a schedule on. Completing a cancelled audit, or cancelling a
      // completed one, falls through to the 409.
      if (audit.status === end) return done(auditJson(audit))
      if (audit.status !== 'in_progress') refuse(409, 'This audit has ended')
      // A combined audit fails both tests until cash and stock are there. Cancelling doesn't ask
      // for either.
      const isMissing = (audit.type !== 'inventory' && !audit.cash) || (audit.type !== 'cash' && !audit.stock)
      if (end === 'completed' && isMissing) refuse(422, 'Not everything was counted')
      // Empty notes keep those that were given at the start.
      audit.notes = textOf(fields, 'notes') || audit.notes
      audits.end(audit, end)
      return done(auditJson(audit))
    })
  }

  api.get(`${PATH}/pending`, (c) => done({ pending: ofShop(c, audits.pendingFor(asking(c))).map(scheduleJson) }))
  api.get(`${PATH}/schedules`, (c) => done({ schedules: ofShop(c, audits.schedulesOf(asking(c))).map(scheduleJson) }))
  api.put(`${PATH}/schedules/:id`, async (c) => {
    const found = audits.schedulesOf(asking(c)).find(({ id }) => id === c.req.param('id'))
    const schedule = found ?? refuse(404, 'No such schedule')
    const { is_active: isActive } = await fieldsOf(c)
    // Only a real boolean passes: the text 'false' would otherwise count as true wherever
    // `isActive` is tested.
    if (typeof isActive !== 'boolean') return refuse(422, 'is_active is missing')
    Object.assign(schedule, { isActive, updatedAt: world.clock.now() })
    return done(scheduleJson(schedule))
  })

  api.get(`${PATH}/expected-cash`, (c) => {
    const { id } = world.get(Shops).of(asking(c), c.req.query('shop_id'))
    return done({ expected_amount: world.get(CashBook).inShop(id) })
  })

  api.get(`${PATH}/inventory-items`, (c) => {
    const { id } = world.get(Shops).of(asking(c), c.req.query('shop_id'))
    const { search = '', limit = '50', offset = '0' } = c.req.query()
    // The size is added only if its number isn't in the name yet: with size '750 ml', 'Old Oak
    // 750' stays and 'Old Oak' becomes 'Old Oak 750 ml'. The search runs over this finished name
    // and before paging, so a page is cut from the matches alone.
    const items = world
      .get(Shelves)
      .of(id)
      .map(({ product, bottles }) => ({
        product_id: product.id,
        product_name: product.name.includes(Number.parseFloat(product.size).toString())
          ? product.name
          : `${product.name} ${product.size}`,
        category: product.category || null,
        sku: skuOf(product.id),
        expected_quantity: bottles,
        actual_quantity: 0,
        variance: 0,
        unit_price: product.mrp ?? null,
      }))
      .filter(({ product_name: name }) => name.toLowerCase().includes(search.toLowerCase()))
    return done({ items: items.slice(Number(offset), Number(offset) + Number(limit)) })
  })

  api.get(`${PATH}/reports/export`, async (c) => {
    const me = asking(c)
    // All sessions go in, without paging. One without cash figures gets a cash variance of 0 in
    // its row.
    const sessions = ofShop(c, audits.seenBy(me)).map(auditJson)
    const rows = [
      ['Shop', 'Type', 'Status', 'Started', 'Conducted by', 'Cash variance'],
      ...sessions.map((one) => [
        ...[one.shop_name, one.type, one.status, one.started_at ?? '', one.auditor_name ?? ''],
        Number(one.cash_audit?.variance ?? 0),
      ]),
    ]
    // Only the two table formats carry the rows; the PDF says just how many audits there are.
    const format = c.req.query('format')
    if (format !== 'pdf' && format !== 'excel' && format !== 'csv') return refuse(422, 'Unknown format')
    const file =
      format === 'pdf'
        ? new Blob([typedPdf(`Audits: ${sessions.length}`)], { type: 'application/pdf' })
        : await tableFile(format, rows)
    return done({ download_url: files.add(me.tenantId, file) })
  })
})

/** Whoever expects nothing finds everything too much. */
function addsUp({
  expected_amount: expected,
  actual_amount: actual,
  variance,
  denominations,
}: Record<string, unknown>) {
  // Keys are the notes' values and values their counts: { 500: 2, 100: 3 } makes 1300. Without
  // denominations the total is 0, which fits only an actual amount of 0.
  const counted = Object.entries((denominations ?? {}) as Record<string, number>)
  const total = counted.reduce((sum, [face, count]) => sum + Number(face) * count, 0)
  // The total must equal the amount exactly, and as a number, since '1300' is not 1300. With 1800
  // expected, the variance must then be -500; the small tolerance absorbs rounding of fractions. A
  // missing variance turns the sum into NaN, which fails the comparison.
  return total === actual && Math.abs(Number(actual) - Number(expected) - Number(variance)) < 0.005
}
