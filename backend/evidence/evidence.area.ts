import type { Context } from 'hono'
import { sha256 } from '#core/ids/sha256.ts'
import { fieldsOf, mayOnly, Refusal, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { Shops } from '../shops/Shops.ts'
import { type Card, Evidence, type Page, type Paper, userOf } from './Evidence.ts'

const REFUSED: Readonly<Record<number, string>> = { 401: 'TOKEN_EXPIRED', 403: 'ROLE_FORBIDDEN' }
const RECORDED_AFTER_MS = 1000
const UNDO_MINUTES = 10

export default area((api, world) => {
  const evidence = world.get(Evidence)
  const shops = world.get(Shops)
  const now = () => world.clock.now()
  const envelope = (body: object, status = 200) =>
    Response.json({ ...body, server_time: now().toISOString(), client_clock_skew_sec: 0 }, { status })
  const done = (data: object) => envelope({ data })
  const fault = (code: string, http: number, message_hi: string, details = {}) =>
    envelope({ error: { code, http, message_hi, details } }, http)

  type Work = (c: Context) => Response | Promise<Response>
  /** Refusals have their own shape here. */
  const answer = async (c: Context, work: Work) => {
    try {
      return await work(c)
    } catch (error) {
      if (!(error instanceof Refusal)) throw error
      return fault(REFUSED[error.status] ?? 'UNKNOWN', error.status, '')
    }
  }
  const read = (path: string, work: Work) => api.get(path, (c) => answer(c, work))
  /** The work of one key is done once, also when it is asked for again before it has ended. */
  const write = (path: string, work: Work) =>
    api.post(path, (c) =>
      answer(c, async () => {
        const key = c.req.header('Idempotency-Key') ?? refuse(400, {})
        const name = `${world.who(c).id} ${c.req.path} ${key}`
        const known = evidence.answers.get(name) ?? answer(c, work)
        evidence.answers.set(name, known)
        return (await known).clone()
      }),
    )

  const paperOf = (c: Context) => {
    const paper = evidence.papers.find(({ id }) => id === c.req.param('id')) ?? refuse(404, {})
    shops.of(world.who(c), paper.shopId)
    return paper
  }
  const stateOf = ({ committedAt }: Paper) =>
    committedAt && now().getTime() - committedAt.getTime() >= RECORDED_AFTER_MS ? 'recorded' : 'pending_upload'
  const shown = (paper: Paper) => ({
    evidence_id: paper.id,
    state: stateOf(paper),
    recorded_at: stateOf(paper) === 'recorded' ? paper.committedAt!.toISOString() : null,
    sha256: paper.pages[0]?.sha256,
    sha256_short: paper.pages[0]?.sha256.slice(0, 8),
    message_id: paper.messageId,
    page_count: paper.pages.length,
    pages: paper.pages.map(({ page_no, sha256 }) => ({ page_no, sha256 })),
    submitted_by: userOf(paper.submittedBy),
  })

  write('/api/v1/evidence', async (c) => {
    const sent = await fieldsOf(c)
    const shop = shops.of(world.who(c), textOf(sent, 'shop_id'))
    const pages = sent.pages as Page[]
    // One that was only announced is nowhere yet: whoever tries again must be able to bring it.
    const double = evidence.papers.find(
      ({ committedAt, pages: held }) => committedAt && held.some(({ sha256 }) => sha256 === pages[0]?.sha256),
    )
    if (double) {
      return fault('EVID_DEDUP', 409, 'यह पर्चा पहले से दर्ज है।', { pointer_message_id: double.messageId })
    }
    const paper: Paper = {
      id: crypto.randomUUID(),
      shopId: shop.id,
      pages: pages.map(({ page_no, sha256 }) => ({ page_no, sha256 })),
      submittedBy: world.who(c),
      messageId: crypto.randomUUID(),
    }
    evidence.papers.push(paper)
    const expires_at = new Date(now().getTime() + 600_000).toISOString()
    const uploads = pages.map(({ page_no }) => ({
      page_no,
      url: `/api/v1/evidence-pages/${paper.id}/${page_no}`,
      method: 'PUT',
      expires_at,
    }))
    return done({ evidence_id: paper.id, uploads })
  })

  // The address itself is the permission, as with a store of another firm.
  api.put('/api/v1/evidence-pages/:id/:page', async (c) => {
    if (c.req.header('Authorization')) refuse(400, 'No credentials belong here')
    const page = evidence.page(c.req.param('id'), Number(c.req.param('page'))) ?? refuse(404, {})
    page.received = await sha256(await c.req.arrayBuffer())
    return new Response(null, { status: 204 })
  })

  write('/api/v1/evidence/:id/commit', async (c) => {
    const paper = paperOf(c)
    const sealed = (await fieldsOf(c)).pages as Page[]
    const isWhole = paper.pages.every(
      ({ page_no, sha256, received }) =>
        received === sha256 && sealed.some((page) => page.page_no === page_no && page.sha256 === sha256),
    )
    if (!isWhole) return fault('EVID_HASH_MISMATCH', 409, 'पर्चा पूरा नहीं पहुँचा।')
    paper.committedAt ??= now()
    return done(shown(paper))
  })

  read('/api/v1/evidence/:id', (c) => done(shown(paperOf(c))))
  read('/api/v1/evidence/:id/lines', (c) => {
    paperOf(c)
    const lines = [
      { line_no: 1, item: 'Mayurgarh 750', read: 6, printed: true, source: 'padha', value: 4920 },
      { line_no: 2, item: 'Bluekite 650', read: 22, printed: false, amount: 3740 },
    ]
    return done({ lines, footer: { jod: 8660 }, page_no: 1, page_count: 1 })
  })
  read('/api/v1/day-bundle', (c) => {
    const { id: shopId } = shops.of(world.who(c), c.req.query('shop_id'))
    const date = c.req.query('date')
    const papers = evidence.papers.filter((paper) => paper.shopId === shopId && stateOf(paper) === 'recorded')
    const pages = papers.flatMap((paper) => paper.pages.map(({ sha256 }) => sha256))
    return done({
      shop_id: shopId,
      trading_date: date,
      bundle_hash: 'b'.repeat(64),
      sealed_at: now().toISOString(),
      pages: pages.map((sha256, index) => ({ page_no: index + 1, sha256 })),
    })
  })

  read('/api/v1/capabilities', (c) => {
    world.who(c)
    return done({
      evidence_worm: true,
      green_lane: true,
      undo_window_min: UNDO_MINUTES,
      night_quiet: { from: '23:00', to: '06:00' },
      dedup_window_days: 30,
      max_pages_per_evidence: 20,
      max_bytes_per_page: 5_000_000,
      self_approve_exempt_roles: ['owner'],
      capabilities_version: 1,
    })
  })

  const cardShown = (c: Context, card: Card) => ({
    record_id: card.record_id,
    trading_date: card.trading_date,
    lane: card.lane,
    can_approve_here: card.submittedBy.id !== world.who(c).id,
    submitted_by: userOf(card.submittedBy),
    viewer: userOf(world.who(c)),
    diff_lines:
      card.lane === 'yellow' ? [{ line_no: 3, item: 'Mayurgarh 180', read: 9, printed: 8, amount_diff: -210 }] : [],
    status: card.approvedAt ? 'approved' : 'pending',
    ...(card.approvedAt && {
      approved_at: card.approvedAt.toISOString(),
      undo_until: new Date(card.approvedAt.getTime() + UNDO_MINUTES * 60_000).toISOString(),
      approved_by: userOf(card.approvedBy!),
    }),
    line_count: 64,
    total_amount: 41_250,
  })
  /** One that the user may decide on. */
  const cardOf = (c: Context) => {
    const me = world.who(c)
    const card = evidence.cards.find(({ record_id }) => record_id === c.req.param('id')) ?? refuse(404, {})
    shops.of(me, card.shopId)
    mayOnly(me, ['manager', 'owner', 'admin'], 'approve')
    return card
  }

  read('/api/v1/approvals/cards', (c) => {
    const { id } = shops.of(world.who(c), c.req.query('shop_id'))
    const cards = evidence.cards.filter(({ shopId }) => shopId === id)
    return done({ cards: cards.map((card) => cardShown(c, card)), quiet: { active: false, held_count: 0 } })
  })
  write('/api/v1/approvals/:id/approve', async (c) => {
    const card = cardOf(c)
    const me = world.who(c)
    if (card.submittedBy.id === me.id) return fault('SOD_SELF_APPROVE', 403, 'अपना भेजा हुआ खुद मंज़ूर नहीं कर सकते।')
    if (card.approvedAt) return fault('DECISION_CONSUMED', 409, 'यह पहले ही मंज़ूर है।')
    Object.assign(card, { approvedAt: now(), approvedBy: me })
    return done(cardShown(c, card))
  })
  write('/api/v1/approvals/:id/undo', async (c) => {
    const card = cardOf(c)
    const isLate = !card.approvedAt || now().getTime() - card.approvedAt.getTime() > UNDO_MINUTES * 60_000
    if (isLate) return fault('UNDO_WINDOW_EXPIRED', 409, 'वापस लेने का समय निकल गया।')
    delete card.approvedAt
    delete card.approvedBy
    return done(cardShown(c, card))
  })

  write('/api/v1/exports', async (c) => {
    const { id: shopId } = shops.of(world.who(c), textOf(await fieldsOf(c), 'shop_id'))
    const id = crypto.randomUUID()
    evidence.exports.set(id, { shopId, begunAt: now().getTime() })
    return done({ export_id: id, status: 'running', progress: { days_done: 0, days_total: 7, pages: 0 } })
  })
  const exportOf = (c: Context) => {
    const made = evidence.exports.get(c.req.param('id') ?? '') ?? refuse(404, {})
    shops.of(world.who(c), made.shopId)
    return made
  }
  read('/api/v1/exports/:id', (c) => {
    const id = c.req.param('id')
    if (now().getTime() - exportOf(c).begunAt < RECORDED_AFTER_MS) return done({ export_id: id, status: 'running' })
    const progress = { days_done: 7, days_total: 7, pages: 21 }
    const download_url = `/api/v1/exports/${id}/file`
    return done({ export_id: id, status: 'ready', progress, download_url, size_bytes: 900_000 })
  })
  read('/api/v1/exports/:id/file', (c) => {
    const { shopId } = exportOf(c)
    const rows = evidence.papers
      .filter((paper) => paper.shopId === shopId)
      .flatMap(({ id, pages }) => pages.map(({ page_no, sha256 }) => `${id},${page_no},${sha256}`))
    return new Response(['paper,page,sha256', ...rows].join('\n'), { headers: { 'Content-Type': 'text/csv' } })
  })
})
