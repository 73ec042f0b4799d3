/*
 * Serves findings, alerts, cases and counts about suspected theft. Apart from `/standin/anomaly`,
 * which adds a finding, the routes go through `seen`, which checks the role and keeps only what
 * belongs to the shops the caller may ask for. Filters follow, then the limit, and last the
 * translation into the field names of the answer. Since the lists in `TheftFindings` are shared,
 * an answer or a read mark shows up in the next request of everyone who sees that shop.
 */
import type { Context } from 'hono'
import { readShopTime } from '#core/time/shopTime.ts'
import { done, fieldsOf, mayOnly, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { fullName } from '../people/People.ts'
import { Shops } from '../shops/Shops.ts'
import { FOUND } from './demoFindings.ts'
import { type Finding, type FindingAlert, type TheftCase, TheftFindings } from './TheftFindings.ts'

const PATH = '/api/theft'
const SEVERITIES = ['low', 'medium', 'high', 'critical']

export default area((api, world) => {
  const found = world.get(TheftFindings)

  const asking = (c: Context) => {
    const me = world.who(c)
    mayOnly(me, ['manager', 'owner', 'admin'], 'see what looks like theft')
    return me
  }
  // Role check and shop filter in one, so a new route that starts from here has both. It keeps the
  // order of the list, and the callers rely on that for newest first.
  const seen = <T extends { readonly shopId: string }>(c: Context, all: readonly T[]): T[] => {
    const shopIds = world.get(Shops).idsFor(asking(c), c.req.query('shop_id'))
    return all.filter(({ shopId }) => shopIds.includes(shopId))
  }
  // Reads the dates once and returns the test for each finding. Both ends are included, and a date
  // that is not given leaves its side open.
  const inPeriod = (c: Context) => {
    const [from, to] = ['start_date', 'end_date'].map((key) => readShopTime(c.req.query(key) ?? ''))
    return ({ at }: Finding) => (!from || at >= from) && (!to || at <= to)
  }
  // Has to come after all filters: cutting first would drop matches further down the list. Without
  // `limit` everything stays.
  const few = <T>(c: Context, all: readonly T[]) => all.slice(0, Number(c.req.query('limit') ?? all.length))
  const shopNamed = (id: string) => world.get(Shops).withId(id)?.name ?? null

  // `variance` is positive when the value lies above what was expected: 48500 against 21000 gives
  // 27500. `is_acknowledged` is true for a dismissed finding too, as any answer counts.
  const anomalyJson = (one: Finding) => ({
    id: one.id,
    shop_id: one.shopId,
    shop_name: one.isNameless ? null : shopNamed(one.shopId),
    type: one.type,
    severity: one.severity,
    z_score: one.zScore,
    value: one.value,
    expected_value: one.expected,
    variance: one.value - one.expected,
    description: one.text,
    employee_id: one.employee?.id ?? null,
    employee_name: one.employee ? fullName(one.employee) : null,
    product_id: one.product?.id ?? null,
    product_name: one.product?.name ?? null,
    detected_at: one.at.toISOString(),
    is_acknowledged: one.answer !== undefined,
    acknowledged_by: one.answer?.by ?? null,
  })
  // The shop's name is looked up even for an `isNameless` finding; only `anomalyJson` leaves it
  // out. The time is that of the finding, as an alert has none of its own.
  const alertJson = ({ id, finding, priority, isRead }: FindingAlert) => ({
    id,
    shop_id: finding.shopId,
    shop_name: shopNamed(finding.shopId),
    priority,
    title: `${shopNamed(finding.shopId)}: please look`,
    message: finding.text,
    anomaly_type: finding.type,
    anomaly_id: finding.id,
    is_read: isRead,
    created_at: finding.at.toISOString(),
  })
  const caseJson = (one: TheftCase) => ({
    id: one.id,
    shop_id: one.shopId,
    shop_name: shopNamed(one.shopId),
    case_number: one.number,
    title: one.title,
    description: one.text,
    status: one.status,
    assignee_name: one.assignee ? fullName(one.assignee) : null,
    estimated_loss: one.loss,
    recovered_amount: one.recovered,
    due_date: one.due?.toISOString() ?? null,
    created_at: one.createdAt.toISOString(),
  })

  api.get(`${PATH}/anomalies`, (c) => {
    const { type, severity, is_acknowledged: answered } = c.req.query()
    // The query holds text, so the boolean is turned into "true" or "false" to compare. A filter
    // that is missing or empty lets everything through.
    const isMeant = (one: Finding) =>
      (!type || one.type === type) &&
      (!severity || one.severity === severity) &&
      (!answered || String(one.answer !== undefined) === answered)
    return done(few(c, seen(c, found.all).filter(isMeant).filter(inPeriod(c))).map(anomalyJson))
  })

  for (const [step, kind] of [
    ['acknowledge', 'acknowledged'],
    ['dismiss', 'dismissed'],
  ] as const) {
    /** The first answer counts. A repeat changes nothing. */
    api.post(`${PATH}/anomalies/:id/${step}`, async (c) => {
      // A finding in a shop outside the caller's reach gives the same 404 as an id that doesn't
      // exist.
      const one = seen(c, found.all).find(({ id }) => id === c.req.param('id')) ?? refuse(404, 'No such anomaly')
      const reason = textOf(await fieldsOf(c), 'reason')
      // `??=` leaves an existing answer alone, so dismissing an acknowledged finding keeps it
      // acknowledged, with the first person's id. An empty reason is left out of the object.
      one.answer ??= { kind, by: asking(c).id, ...(reason && { reason }) }
      return done(null)
    })
  }

  api.get(`${PATH}/investigations`, (c) => {
    const status = c.req.query('status')
    return done(
      seen(c, found.cases)
        .filter((one) => !status || one.status === status)
        .map(caseJson),
    )
  })

  // An alert has no shop id, so it is reached through its finding: whoever sees the finding sees
  // the alert.
  const alertsOf = (c: Context) => {
    const shopIds = new Set(seen(c, found.all).map(({ id }) => id))
    return found.alerts.filter(({ finding }) => shopIds.has(finding.id))
  }
  api.get(`${PATH}/alerts`, (c) => {
    const isRead = c.req.query('is_read')
    return done(
      few(
        c,
        alertsOf(c).filter((one) => !isRead || String(one.isRead) === isRead),
      ).map(alertJson),
    )
  })
  api.post(`${PATH}/alerts/read-all`, (c) => {
    // Alerts outside this request's shops stay unread.
    for (const alert of alertsOf(c)) alert.isRead = true
    return done(null)
  })
  api.post(`${PATH}/alerts/:id/dismiss`, (c) => {
    const alert = alertsOf(c).find(({ id }) => id === c.req.param('id')) ?? refuse(404, 'No such alert')
    // Dismissing an alert only marks it as read. It stays in the list, and its finding stays
    // unanswered.
    alert.isRead = true
    return done(null)
  })

  const open = (c: Context) => seen(c, found.all).filter(({ answer }) => !answer)
  // Sorts a copy. Equal counts keep their order, so whoever has the newest open finding comes
  // first among them.
  const largest = <T extends { count: number }>(all: readonly T[]) => all.toSorted((a, b) => b.count - a.count)

  api.get(`${PATH}/high-risk/employees`, (c) => {
    // Groups by the person object itself. Findings without an employee gather under undefined, and
    // the next step drops that group: three findings for one person and two for nobody give a
    // single row with 3.
    const people = Map.groupBy(open(c), ({ employee }) => employee)
    const counted = [...people].flatMap(([person, { length: count }]) => (person ? [{ person, count }] : []))
    return done(
      few(c, largest(counted)).map(({ person, count }) => ({
        employee_id: person.id,
        employee_name: fullName(person),
        anomaly_count: count,
      })),
    )
  })
  api.get(`${PATH}/high-risk/products`, (c) => {
    // Products are grouped by name, and the id in the answer is that of the group's first finding.
    const products = Map.groupBy(open(c), ({ product }) => product?.name)
    const counted = [...products.values()].flatMap((all) => {
      const product = all[0]?.product
      // Each open finding counts as three units, so two findings for a product give 6.
      return product ? [{ product, count: all.length * 3 }] : []
    })
    return done(
      few(c, largest(counted)).map(({ product, count }) => ({
        product_id: product.id,
        product_name: product.name,
        units_affected: count,
      })),
    )
  })

  api.get(`${PATH}/summary`, (c) => {
    // The period narrows the findings only. Cases, sums of money and unread alerts cover all time.
    const all = seen(c, found.all).filter(inPeriod(c))
    const cases = seen(c, found.cases)
    // Every other status counts as open, "escalated" and "pending_review" included: the six demo
    // cases give 4 open and 2 resolved. The estimated loss adds up both kinds, 101650 for those
    // six.
    const isOver = ({ status }: TheftCase) => status === 'resolved' || status === 'closed'
    const active = all.filter(({ answer }) => !answer)
    return done({
      total_anomalies: all.length,
      active_anomalies: active.length,
      acknowledged_anomalies: all.length - active.length,
      open_investigations: cases.filter((one) => !isOver(one)).length,
      resolved_investigations: cases.filter(isOver).length,
      total_estimated_loss: cases.reduce((sum, { loss }) => sum + loss, 0),
      total_recovered: cases.reduce((sum, { recovered }) => sum + recovered, 0),
      unread_alerts: alertsOf(c).filter(({ isRead }) => !isRead).length,
    })
  })

  /** `{ shop_id?, type?, severity? }`: something odd, found just now, with its alert. */
  api.post('/standin/anomaly', async (c) => {
    const fields = await fieldsOf(c)
    const type = textOf(fields, 'type') || 'cash_discrepancy'
    const severity = textOf(fields, 'severity') || 'critical'
    // Both have defaults, so only a value that was given and isn't known ends up here.
    if (!FOUND[type] || !SEVERITIES.includes(severity)) refuse(422, 'Unknown type or severity')
    const finding: Finding = {
      id: crypto.randomUUID(),
      shopId: textOf(fields, 'shop_id') || world.get(Shops).all[0]!.id,
      type,
      severity,
      value: 9999,
      expected: 5000,
      zScore: 4.2,
      text: FOUND[type]!,
      employee: undefined,
      product: undefined,
      at: world.clock.now(),
      answer: undefined,
    }
    // In front, to keep newest first. The finding has to be in this list for its alert to be seen,
    // because `alertsOf` starts from the findings.
    found.all.unshift(finding)
    found.alert(finding)
    return done({ id: finding.id })
  })
})
