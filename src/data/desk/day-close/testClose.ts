/*
 * Builds on `testCorrections` what a test needs to close a day: clients for one shop and day, and
 * helpers that move its close, payment and night forward. The helpers write into the same `world`
 * that the clients were opened on, so a test can change the backend's side between two steps.
 * `walk` brings a close to a given step, and `settle` goes on from one that has its manifest.
 */
import { CashBook } from '#backend/cash/CashBook.ts'
import { DaySources } from '#backend/corrections/DaySources.ts'
import { NightForms } from '#backend/corrections/NightForms.ts'
import { DailySales } from '#backend/sales/DailySales.ts'
import { addDays, businessToday } from '#core/time/businessDay.ts'
import { testCorrections } from '#data/desk/corrections/testCorrections.ts'
import { CloseProgress } from './CloseProgress.ts'
import { CorrectionCloseClient } from './CorrectionCloseClient.ts'
import { type Close, type CloseWord, lookUpClose, takeCloseStep } from './closeSteps.ts'
import { SaleFinanceClient } from './SaleFinanceClient.ts'

/** Yesterday of the first shop, to be closed: its sheet waits, with three pages and rows that nobody has looked at. */
export async function testClose(phone = '9000000003') {
  const all = await testCorrections(phone)
  const { world, group, me } = all
  const day = addDays(businessToday(world.clock.now()), -1)
  const shopId = group.form.shopId!
  const sheet = world.get(DailySales).all.find((sale) => sale.shopId === shopId && sale.day === day)!
  const opening = { groupId: group.id, shopId, userId: me.id, stillCurrent: () => true }
  // `client` keeps the default and is for the sale only; `finance` is opened without that limit.
  const open = (saleOnly = true) => CorrectionCloseClient.open(all.open(), { ...opening, saleOnly })
  const client = await open()
  const finance = await open(false)
  const openPayment = (manifestId: string) =>
    SaleFinanceClient.open(all.open(), { ...opening, businessDay: day, manifestId })
  /** One step after the other, up to the one that is next then. */
  async function walk(close: Close, until: CloseWord, by = client): Promise<Close> {
    let at = close
    // Ends only at `until`, so that step must still lie ahead of `close`; at the step itself
    // nothing is taken.
    while (at.at !== until) at = await takeCloseStep(by, at, 3)
    return at
  }
  // The payment is loaded before it advances, and the result is that of the second advance.
  async function settle({ manifestId }: Close) {
    const payment = await openPayment(manifestId!)
    await payment.load()
    await payment.advance()
    return payment.advance()
  }
  function writeNight(upi: number) {
    // Cash is 40 notes of 500, so 20,000, next to the given UPI amount and 60 of expenses.
    const text = `{"denominations":{"500":40},"upi":{"PhonePe":${upi}},"expenses":{"Chai":60}}`
    return world.get(NightForms).add({ shopId, day, actorId: me.id, text })
  }
  return {
    ...all,
    day,
    sheet,
    client,
    finance,
    openPayment,
    walk,
    settle,
    lookUp: async () => (await lookUpClose(client, day)).close,
    progress: (by = client) => new CloseProgress(all.open(), by, day),
    lookAtRows: () => {
      // Each row is counted at its own quantity, so no count differs from the sheet.
      for (const line of sheet.lines) world.get(DailySales).count(sheet, line, line.qty)
    },
    writeNight,
    /** As if somebody had written down the night, and confirmed a photo for each of its figures. */
    proveNight: () => {
      const { id, figures } = writeNight(900)
      for (const [field, amount] of Object.entries(figures)) {
        world.get(DaySources).prove({ record_id: id, field }, amount)
      }
    },
    cashOfSales: () => world.get(CashBook).entries.filter(({ about }) => about?.type === 'sale_close'),
  }
}
