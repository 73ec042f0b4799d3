/*
 * Serves the HTTP routes by which paper pages are announced, uploaded and sealed, cards are
 * approved or taken back, and a range of days is exported as CSV. State lives in the shared
 * Evidence object, so what one route changes the next one reads. Routes made with read and write
 * pass through answer, which gives refusals the envelope's shape, while the page upload and the
 * file download are bare routes. A paper needs its calls in order: announce, put each page,
 * commit.
 */
import type { Context } from 'hono'
import { sha256 } from '#core/ids/sha256.ts'
import { addDays, businessToday, daysBetween, readIsoDay } from '#core/time/businessDay.ts'
import { fieldsOf, mayOnly, Refusal, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { type Job, Jobs } from '../jobs/Jobs.ts'
import { Shops } from '../shops/Shops.ts'
import { type Card, Evidence, type Export, type Page, type Paper, userOf } from './Evidence.ts'

/**
 * A status that is not listed here, such as 404 or 422, goes out with the code UNKNOWN.
 */
const REFUSED: Readonly<Record<number, string>> = { 401: 'TOKEN_EXPIRED', 403: 'ROLE_FORBIDDEN' }
/**
 * A committed paper still shows as pending_upload for this long: at 999 ms it is pending, at 1000
 * ms recorded.
 */
const RECORDED_AFTER_MS = 1000
const UNDO_MINUTES = 10
const DECIDERS = ['manager', 'owner', 'admin'] as const
const EXPORTS = '/api/v1/exports'
const LINK_MS = 15 * 60_000

export default area((api, world) => {
  const evidence = world.get(Evidence)
  const shops = world.get(Shops)
  const now = () => world.clock.now()
  // The time comes from the world's clock, the same one that the commit, undo and expiry checks
  // use, so a client can compare it with the times in the body.
  const envelope = (body: object, status = 200) =>
    Response.json({ ...body, server_time: now().toISOString(), client_clock_skew_sec: 0 }, { status })
  const done = (data: object) => envelope({ data })
  const fault = (code: string, http: number, message_hi: string, details = {}) =>
    envelope({ error: { code, http, message_hi, details } }, http)

  type Work = (c: Context) => Response | Promise<Response>
  /** Refusals have their own shape here. */
  const answer = async (c: Context, work: Work) => {
    // The await matters: without it a promise that rejects would leave this try before the catch
    // could see it.
    try {
      return await work(c)
    } catch (error) {
      // Only a Refusal is turned into an answer; other errors go on to whoever called.
      if (!(error instanceof Refusal)) throw error
      return fault(REFUSED[error.status] ?? 'UNKNOWN', error.status, '')
    }
  }
  const read = (path: string, work: Work) => api.get(path, (c) => answer(c, work))
  /** The work of one key is done once, also when it is asked for again before it has ended. */
  const write = (path: string, work: Work) =>
    api.post(path, (c) =>
      answer(c, async () => {
        // A write without the header ends here with 400, before its work starts.
        const key = c.req.header('Idempotency-Key') ?? refuse(400, {})
        // The user and the path are part of the name, so the same key from another person or on
        // another route starts work of its own.
        const name = `${world.who(c).id} ${c.req.path} ${key}`
        const known = evidence.answers.get(name) ?? answer(c, work)
        // The promise is stored before it is awaited, so a repeat that comes meanwhile waits for
        // the same work. Faults and refusals are kept too: a new attempt after one needs a new
        // key.
        evidence.answers.set(name, known)
        // A response body can be read only once, so each caller gets a clone and the stored one
        // stays unread.
        return (await known).clone()
      }),
    )

  const paperOf = (c: Context) => {
    // An unknown id ends in 404 before the shop is looked at. The shop that the next call returns
    // is not used.
    const paper = evidence.papers.find(({ id }) => id === c.req.param('id')) ?? refuse(404, {})
    shops.of(world.who(c), paper.shopId)
    return paper
  }
  const stateOf = ({ committedAt }: Paper) =>
    committedAt && now().getTime() - committedAt.getTime() >= RECORDED_AFTER_MS ? 'recorded' : 'pending_upload'
  // Right after the commit received_at is already filled while recorded_at is still null; that one
  // follows when stateOf turns to recorded. The hash of the paper as a whole is that of its first
  // page.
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
    trading_date: paper.day,
    received_at: paper.committedAt?.toISOString() ?? null,
    received_at_estimated: false,
  })

  write('/api/v1/evidence', async (c) => {
    const sent = await fieldsOf(c)
    const shop = shops.of(world.who(c), textOf(sent, 'shop_id'))
    const pages = sent.pages as Page[]
    // One that was only announced is nowhere yet: whoever tries again must be able to bring it.
    const double = evidence.papers.find(
      ({ committedAt, pages: held }) => committedAt && held.some(({ sha256 }) => sha256 === pages[0]?.sha256),
    )
    // The first page sent was held against every page of the committed papers. The fault points to
    // the message of the paper that has it.
    if (double) {
      return fault('EVID_DEDUP', 409, 'यह पर्चा पहले से दर्ज है।', { pointer_message_id: double.messageId })
    }
    // The day is the business day by the clock, not one the client names. Pages are copied field
    // by field, so a received hash sent along is dropped and only an upload can set it.
    const paper: Paper = {
      id: crypto.randomUUID(),
      shopId: shop.id,
      day: businessToday(now()),
      pages: pages.map(({ page_no, sha256 }) => ({ page_no, sha256 })),
      submittedBy: world.who(c),
      messageId: crypto.randomUUID(),
    }
    // The paper must be in the list before the addresses go out, because the upload finds its page
    // there.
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
    // A page number that is no number becomes NaN, equals no page_no and so gives 404.
    const page = evidence.page(c.req.param('id'), Number(c.req.param('page'))) ?? refuse(404, {})
    // Only the hash of the bytes is kept, on the page object that the commit reads later. It is
    // not compared here, so wrong bytes also get 204; sending the page again replaces the hash.
    page.received = await sha256(await c.req.arrayBuffer())
    return new Response(null, { status: 204 })
  })

  write('/api/v1/evidence/:id/commit', async (c) => {
    const paper = paperOf(c)
    const sealed = (await fieldsOf(c)).pages as Page[]
    // Each announced page must have arrived with its announced hash and be named with that hash in
    // the commit. Further pages in the commit's list are ignored.
    const isWhole = paper.pages.every(
      ({ page_no, sha256, received }) =>
        received === sha256 && sealed.some((page) => page.page_no === page_no && page.sha256 === sha256),
    )
    if (!isWhole) return fault('EVID_HASH_MISMATCH', 409, 'पर्चा पूरा नहीं पहुँचा।')
    // A second commit under another key keeps the first time, so the wait in stateOf does not
    // start again.
    paper.committedAt ??= now()
    return done(shown(paper))
  })

  read('/api/v1/evidence/:id', (c) => done(shown(paperOf(c))))
  read('/api/v1/evidence/:id/lines', (c) => {
    const { pages } = paperOf(c)
    // These lines are the same for each paper; 4920 and 3740 make the 8660 of the footer.
    const lines = [
      { line_no: 1, item: 'Mayurgarh 750', read: 6, printed: true, source: 'chhapa', value: 4920 },
      { line_no: 2, item: 'Bluekite 650', read: 22, printed: false, source: 'insaan', amount: 3740 },
    ]
    return done({ lines, footer: { jod: 8660 }, page_no: 1, page_count: pages.length })
  })
  read('/api/v1/day-bundle', (c) => {
    const { id: shopId } = shops.of(world.who(c), c.req.query('shop_id'))
    const date = c.req.query('date') ?? ''
    // A day without a closing has no bundle, so it gives 404 even if papers were committed for it.
    const { sealedAt, pages } = evidence.bundleOf(shopId, date) ?? refuse(404, {})
    // Pages are numbered anew across the papers, as each paper has numbers of its own: two papers
    // of two pages come out as 1 to 4.
    return done({
      shop_id: shopId,
      trading_date: date,
      bundle_hash: 'b'.repeat(64),
      sealed_at: sealedAt,
      pages: pages.map(({ sha256 }, index) => ({ page_no: index + 1, sha256 })),
    })
  })

  read('/api/v1/capabilities', (c) => {
    world.who(c)
    // The undo window comes from the constant that the undo route checks, so the two cannot drift
    // apart.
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

  // Gives the reason against approval, or undefined if there is none. Having sent the card comes
  // before the role: a salesman reads SELF_SUBMITTED on his own card and ROLE_FORBIDDEN on
  // another's.
  const blockedFor = (c: Context, { submittedBy }: Card) => {
    const me = world.who(c)
    if (submittedBy.id === me.id) return 'SELF_SUBMITTED'
    return DECIDERS.some((role) => role === me.role) ? undefined : 'ROLE_FORBIDDEN'
  }
  // A card without totals shows 41250 for both sums, so they agree. A red one brings its own from
  // cardsOf, where the printed sum is 150 higher: 5000 against 5150. The undo and approver fields
  // exist only while approvedAt is set.
  const cardShown = (c: Context, card: Card) => ({
    record_id: card.record_id,
    trading_date: card.trading_date,
    lane: card.lane,
    can_approve_here: !blockedFor(c, card),
    blocked_reason: blockedFor(c, card) ?? null,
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
    total_amount: card.totals?.[0] ?? 41_250,
    lines_total: card.totals?.[0] ?? 41_250,
    printed_total: card.totals?.[1] ?? 41_250,
  })
  /** One that the user may decide on. */
  const cardOf = (c: Context) => {
    const me = world.who(c)
    mayOnly(me, DECIDERS, 'approve')
    // Only cards of the user's own shops are searched, so one of another shop is 404. Green and
    // yellow cards are the stored objects and keep what is written to them; the red one is built
    // anew at each call.
    const cards = me.shopIds.flatMap((id) => evidence.cardsOf(id))
    return cards.find(({ record_id }) => record_id === c.req.param('id')) ?? refuse(404, {})
  }

  read('/api/v1/approvals/cards', (c) => {
    const { id } = shops.of(world.who(c), c.req.query('shop_id'))
    return done({
      cards: evidence.cardsOf(id).map((card) => cardShown(c, card)),
      quiet: { active: false, held_count: 0 },
    })
  })
  write('/api/v1/approvals/:id/approve', async (c) => {
    const card = cardOf(c)
    const me = world.who(c)
    if (card.submittedBy.id === me.id) return fault('SOD_SELF_APPROVE', 403, 'अपना भेजा हुआ खुद मंज़ूर नहीं कर सकते।')
    if (card.lane === 'red') return fault('LANE_RED_NO_CHAT_APPROVAL', 409, 'कुल जोड़ नहीं मिला।')
    if (card.approvedAt) return fault('DECISION_CONSUMED', 409, 'यह पहले ही मंज़ूर है।')
    // Both fields are set together because cardShown reads approvedBy whenever approvedAt is
    // there.
    Object.assign(card, { approvedAt: now(), approvedBy: me })
    return done(cardShown(c, card))
  })
  write('/api/v1/approvals/:id/undo', async (c) => {
    const card = cardOf(c)
    // A card that was never approved counts as late too. Exactly ten minutes after the approval,
    // 600000 ms, undo still works.
    const isLate = !card.approvedAt || now().getTime() - card.approvedAt.getTime() > UNDO_MINUTES * 60_000
    if (isLate) return fault('UNDO_WINDOW_EXPIRED', 409, 'वापस लेने का समय निकल गया।')
    // With both fields gone the card is pending again and can be approved anew, under a new key.
    delete card.approvedAt
    delete card.approvedBy
    return done(cardShown(c, card))
  })

  const jobs = world.get(Jobs)
  const exportShown = (job: Job, { days, shopId, secret, expiresAt }: Export) => {
    const state = jobs.statusOf(job)
    // Whatever is neither done nor failed is reported as running.
    const status = state === 'done' ? 'ready' : state === 'failed' ? 'failed' : 'running'
    // The share is capped at 1 and rounded down to whole days: 0.37 of 10 days counts as 3.
    const read = days.slice(0, Math.floor(Math.min(1, jobs.shareOf(job)) * days.length))
    // A day without a closing adds no pages, though it counts among the days done.
    const pages = read.reduce((sum, day) => sum + (evidence.bundleOf(shopId, day)?.pages.length ?? 0), 0)
    return {
      export_id: job.id,
      status,
      progress: { days_done: read.length, days_total: days.length, pages },
      can_restart: status !== 'running',
      ...(status === 'failed' && { message_hi: 'Pack नहीं बना। दोबारा कोशिश करें।' }),
      ...(status === 'ready' && {
        download_url: `${EXPORTS}/${job.id}/file?secret=${secret}`,
        expires_at: expiresAt.toISOString(),
        size_bytes: 900_000,
      }),
    }
  }
  write(EXPORTS, async (c) => {
    const me = world.who(c)
    const fields = await fieldsOf(c)
    const { id: shopId } = shops.of(me, textOf(fields, 'shop_id'))
    const [from, to] = [fields.from, fields.to].map((day) => readIsoDay(day) ?? refuse(422, {}))
    // Both ends belong to the range: from the 1st to the 3rd is 2 days apart and gives 3 days.
    const days = Array.from({ length: daysBetween(from!, to!) + 1 }, (_, at) => addDays(from!, at))
    const job = jobs.submit({ tenantId: me.tenantId, path: EXPORTS, uploadId: '', shopId, userId: me.id }, undefined)
    // The link's 15 minutes start after the job's own seconds: for a job of 20 seconds it ends 15
    // minutes and 20 seconds after creation.
    const expiresAt = new Date(job.createdAt.getTime() + job.seconds * 1000 + LINK_MS)
    const made = { shopId, days, secret: crypto.randomUUID(), expiresAt }
    evidence.exports.set(job.id, made)
    return done(exportShown(job, made))
  })
  read(`${EXPORTS}/:id`, (c) => {
    const id = c.req.param('id') ?? ''
    // The job is looked up under the caller's tenant, the pack by its id alone; if either is
    // absent the answer is 404.
    const [job, made] = [jobs.find(world.who(c).tenantId, EXPORTS, id), evidence.exports.get(id)]
    return done(job && made ? exportShown(job, made) : refuse(404, {}))
  })
  // It opens in a window of its own, which has no token: the address itself is the permission, for a while.
  api.get(`${EXPORTS}/:id/file`, (c) => {
    const made = evidence.exports.get(c.req.param('id'))
    // An unknown pack and a wrong secret get the same answer.
    if (!made || made.secret !== c.req.query('secret')) return refuse(404, 'No such pack')
    if (now() > made.expiresAt) refuse(410, 'This link has ended')
    // Bundles are read at download, so a day closed since the order shows as sealed. A sealed day
    // with two pages gives three rows, one for the day and one for each page; a day without a
    // closing gives one row.
    const rows = made.days.flatMap((day) => {
      const bundle = evidence.bundleOf(made.shopId, day)
      return bundle ? [`${day},sealed,`, ...bundle.pages.map(({ sha256 }) => `${day},page,${sha256}`)] : `${day},khula,`
    })
    const headers = { 'Content-Type': 'text/csv', 'Content-Disposition': 'attachment; filename="inspector-pack.csv"' }
    return new Response(['day,state,sha256', ...rows].join('\n'), { headers })
  })
})
