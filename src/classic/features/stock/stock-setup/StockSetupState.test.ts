/*
 * Drives `StockSetupState` without its screen, against the test backend and a clock that is moved
 * by hand. A test makes one or more visits on the same phone, so that pages, drafts and remembered
 * jobs have to survive from one to the next. `order` tells the backend in advance how slow a job
 * is or which call fails. Most of what is checked is what remains afterwards: which draft, job or
 * page is still there to be offered, and which is gone.
 */
import { expect, test, vi } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { DeskRecords } from '#backend/stock/DeskRecords.ts'
import { ifKnown } from '#classic/kit/goods/ifKnown.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { stockSentBy } from '#data/stock/register/StockJaanch.ts'
import { StockSetupDraftService } from '#data/stock/stock-setup/StockSetupDraftService.ts'
import { type StockSetupInput, StockSetupState } from './StockSetupState.ts'

const JOBS = '/api/inventory/stocks/smart-setup/jobs'

async function manager() {
  const phone = testApp()
  await signIn(phone, '9000000003')
  const shop = phone.world.get(Shops).all[0]!
  /** A visit to the screen, also after a restart. */
  const visit = async (input: StockSetupInput) => {
    const state = new StockSetupState(phone.open(), shop, input)
    const stop = state.start()
    await state.bringBackPhotos()
    const leave = async () => {
      stop()
      // Another visit finds its pages only once they have been let go.
      await new Promise((done) => setTimeout(done, 20))
    }
    return { state, leave }
  }
  // The name is the whole content, so the same name twice gives two `File` objects with equal
  // bytes: the same page for whoever compares content.
  const pages = (...names: string[]) => names.map((name) => new File([name], 'image.jpg', { type: 'image/jpeg' }))
  /** On a busy machine the work takes longer than its clock says. */
  const passUntil = async (isSo: () => unknown) => {
    while (!isSo()) {
      // Moves the test clock three seconds and then gives real time to pending promises. A
      // condition that stays false ends with the test's own time limit.
      await phone.clock.move(3000)
      await new Promise((done) => setTimeout(done, 5))
    }
  }
  return { ...phone, shop, visit, pages, passUntil }
}

test('a register that was being read is found again with its choices, and our team gets its rows once', async () => {
  const { app, world, shop, visit, pages, passUntil, order } = await manager()
  await order('jobs', { path: JOBS, seconds: 20 })
  const first = await visit({ categoryName: 'Whisky', size: '750ml (Full)' })
  expect(first.state.step).toBe('column')
  first.state.choose({ column: 'closing' }, 'photos')
  // A job has room for five pages, so two of the seven are left over.
  expect(await first.state.addPhotos(pages('a', 'b', 'c', 'd', 'e', 'f', 'g'))).toBe(2)
  void first.state.read()
  // Following begins at exactly 0.25, after the job was remembered. Anything above it means that a
  // status has come in: three seconds give 0.25 + 0.7 × 3 / 1200 = 0.25175.
  await passUntil(() => first.state.job.progress > 0.25)
  await first.leave()

  const { state, leave } = await visit({ queueMode: true })
  const job = (await state.job.left())!
  const isRead = state.takeUp(job)
  await passUntil(() => state.review)
  expect([await isRead, state.choices.size, state.review!.column]).toEqual([undefined, '750ml (Full)', 'closing'])
  // The rows lie in a draft by now, and the job is forgotten after that. The draft carries the
  // job's id.
  expect(await state.job.left()).toBeUndefined()
  const drafts = app.get(StockSetupDraftService)
  expect((await drafts.latestDraftFor(shop.id))?.jobId).toBe(job.id)

  await order('fail', { path: '/api/inventory/stocks/smart-setup/submit', cut: true })
  // A submission that is cut becomes a refusal: `run` answers undefined, and the review stays for
  // the second try.
  expect([await state.sendToDesk('not sent'), state.sending.error]).toEqual([undefined, 'not sent'])
  expect(await state.sendToDesk('not sent')).toBe(true)
  const { all } = world.get(DeskRecords)
  expect([all.length, state.step, state.sentRows!.sent]).toEqual([1, 'sent', all[0]!.rows.length])
  await vi.waitFor(async () => expect(await drafts.latestDraftFor(shop.id)).toBeUndefined())
  await leave()
  // The pages have gone with it.
  const last = await visit({})
  // `finish` drops the pages whose paths the job names, although they were chosen in the earlier
  // visit.
  expect(last.state.photos).toEqual([])
})

test('without its rows he begins where he has come in, and the photos are there', async () => {
  const { visit, pages, passUntil, order } = await manager()
  const first = await visit({})
  await first.state.addPhotos(pages('a'))
  await order('jobs', { path: JOBS, end: 'failed', seconds: 1 })
  let error: string | undefined
  void first.state.read().then((why) => {
    error = why
  })
  await passUntil(() => error)
  expect([first.state.step, first.state.photos.length]).toEqual(['photos', 1])
  await first.leave()

  const { state } = await visit({ categoryName: 'Whisky' })
  expect(state.photos).toHaveLength(1)
  // Its size differs from the visit's, so the last check would notice if the job's choices stayed
  // after it failed.
  const gone = { id: 'gone', choices: { ...state.choices, size: '90ml (Nip)' }, paths: [] }
  expect(await state.takeUp(gone)).toMatch('opened any more')
  expect([state.step, state.choices.size]).toEqual(['size', ''])
})

test('goods that didn’t come are no empty shelf, and are asked for again before the rows are priced', async () => {
  const { visit, pages, passUntil, order } = await manager()
  await order('fail', { path: '/api/inventory/products', status: 400 })
  const { state } = await visit({ categoryName: 'Whisky', size: '750ml (Full)' })
  await vi.waitFor(() => expect(state.goods.hasFailed).toBe(true))
  expect(ifKnown(state.goods, 0)).toBe('—')
  state.choose({ column: 'closing' }, 'photos')
  await state.addPhotos(pages('a'))
  void state.read()
  await passUntil(() => state.review)
  // `read` looks up the category first, and for that asks again for goods that failed to load.
  expect(state.goods.products).not.toHaveLength(0)
  expect(ifKnown(state.goods, 0)).toBe('0')
})

test('what was read before of saved pages, and of pages that were thrown away, isn’t offered again', async () => {
  const { app, shop, visit, pages, passUntil, order } = await manager()
  const drafts = app.get(StockSetupDraftService)
  const first = await visit({})
  const read = async (...names: string[]) => {
    await first.state.addPhotos(pages(...names))
    void first.state.read()
    await passUntil(() => first.state.review)
  }
  await read('a')
  first.state.leaveReview()
  await read('b')
  await first.state.finish()
  // The second reading covered both pages, and `finish` deletes unsent drafts that share even one
  // page with it.
  expect(await drafts.latestDraftFor(shop.id)).toBeUndefined()
  await read('d')
  first.state.leaveReview()
  await first.state.dropPhotos()
  expect(await drafts.latestDraftFor(shop.id)).toBeUndefined()
  await first.leave()

  // Long enough that the job is still running when the reading is stopped.
  await order('jobs', { path: JOBS, seconds: 90 })
  const { state } = await visit({})
  await state.addPhotos(pages('c'))
  void state.read()
  await passUntil(() => state.job.progress > 0.25)
  state.stopReading()
  // Stopping ends the waiting but keeps the job for the next opening. Dropping the pages forgets
  // it.
  expect(await state.job.left()).toBeDefined()
  await state.dropPhotos()
  expect(await state.job.left()).toBeUndefined()
})

test('what was typed outlives a page that is taken away, and one that had been forgotten', async () => {
  const { app, shop, visit, pages, passUntil } = await manager()
  const drafts = app.get(StockSetupDraftService)
  const { state } = await visit({})
  const typed = async () => {
    void state.read()
    await passUntil(() => state.review)
    return state.review!.rows[0]!.quantityText
  }
  await state.addPhotos(pages('a', 'b'))
  await typed()
  state.review!.rows[0]!.type('77')
  // Written to the draft at once, because the next reading finds the typed number there and not in
  // the old review.
  await state.review!.keepNow()
  state.leaveReview()
  await state.removePhoto(state.photos[1]!)
  // It still has the rows of that page.
  expect(await drafts.latestDraftFor(shop.id)).toBeUndefined()
  // One page fewer makes another job, so its own id finds no draft. The earlier draft is found by
  // the page they share, with the same category, size and column.
  expect(await typed()).toBe('77')
  state.leaveReview()
  await state.addPhotos(pages('c'))
  expect(await typed()).toBe('77')
  // The earlier draft is deleted once the new one is kept, so repeated readings don't pile up.
  expect(await drafts.getDraftsForUser()).toHaveLength(1)
})

test('of a new price alone our team gets nothing to check, and the pages stay', async () => {
  const { app, world, shop, visit, pages, passUntil } = await manager()
  const { state } = await visit({})
  await state.addPhotos(pages('a'))
  void state.read()
  await passUntil(() => state.review)
  // With no row left in, `items` is empty and `sendToDesk` refuses before it submits anything,
  // marks the shop or drops a page.
  for (const row of state.review!.rows) row.say({ isIn: false })
  expect([await state.sendToDesk('not sent'), state.sending.error]).toEqual([undefined, 'There are no rows to send.'])
  expect([world.get(DeskRecords).all.length, state.photos.length]).toEqual([0, 1])
  expect(app.platform.preferences.getString(stockSentBy(shop.id))).toBeUndefined()
})

test('a draft whose reading the server has forgotten is offered once, and one that may be in the books stays', async () => {
  const { app, shop, visit } = await manager()
  const drafts = app.get(StockSetupDraftService)
  const { state } = await visit({})
  const owner = { userId: app.session.getUserId()!, shopId: shop.id, shopName: '', size: '', category: '' }
  // The empty `sent` object still counts as sent. So the first draft is deleted when its job turns
  // out to be gone, and the second one stays.
  for (const snapshot of [{ note: 'Cellar' }, { note: 'Cellar', sent: {} }]) {
    await drafts.saveDraft({ ...owner, jobId: 'gone', snapshot, updatedAt: app.platform.clock.now() })
    await state.takeUp({ id: 'gone', choices: state.choices, paths: [] }, snapshot)
    expect(await drafts.latestDraftFor(shop.id)).toEqual('sent' in snapshot ? expect.anything() : undefined)
  }
})

test('a page that was chosen already takes no place', async () => {
  const { visit, pages } = await manager()
  const { state } = await visit({})
  await state.addPhotos(pages('a', 'b', 'c', 'd'))
  // `e` takes the fifth place. `d` comes when there is no room, but being there already it isn't
  // counted as left over: 0, and not 1.
  expect([await state.addPhotos(pages('e', 'd')), state.photos.length]).toEqual([0, 5])
})
