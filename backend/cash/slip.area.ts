/*
 * Takes the cash slip of a shop's day in two steps: photos are uploaded one by one, then the slip
 * arrives with its amounts and the URLs of those photos. The slips are kept in a map of this area,
 * where a newer one takes the place of the older and counts its version up. The answer sets the
 * slip's total against the approved sheets in `DailySales`, if that day has any.
 */
import { toPaise } from '#core/money/rupees.ts'
import { displaySize, probePage } from '#core/photos/imageHeader.ts'
import { readIsoDay } from '#core/time/businessDay.ts'
import { done, fieldsOf, isRupees, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { Pictures } from '../media/Pictures.ts'
import { DailySales } from '../sales/DailySales.ts'
import { Shops } from '../shops/Shops.ts'
import { receiptUrl } from './CashDeposits.ts'

const PATH = '/api/sales/cash-slip'
/**
 * The order counts: the amounts are later taken apart by position, so `cash_baaki` becomes `left`.
 * A change here needs the same change there.
 */
const AMOUNTS = ['paytm', 'night_cash', 'expense', 'cash_baaki'] as const

interface Slip {
  readonly shopId: string
  readonly day: string
  readonly version: number
  /** In rupees. */
  readonly total: number
  readonly photos: readonly string[]
}

/** The slip that a salesman writes at night. A second one of the same day is its next version. */
export default area((api, world) => {
  /** By shop and day. */
  const slips = new Map<string, Slip>()
  world.shows('cash_slips', () => [...slips.values()])

  api.post(`${PATH}/upload`, async (c) => {
    const me = world.who(c)
    const form = await c.req.raw.formData().catch(() => refuse(400, 'The body is no form'))
    world.get(Shops).of(me, String(form.get('shop_id') ?? ''))
    const file = form.get('file')
    // The date is only checked here and not kept with the photo; the slip brings its own.
    if (!(file instanceof Blob) || !readIsoDay(form.get('date'))) refuse(400, 'file and date are needed')
    const bytes = new Uint8Array(await file.arrayBuffer())
    const photo = probePage(bytes) ?? refuse(422, 'This is no photo')
    const picture = { mime: file.type || 'image/jpeg', ...displaySize(photo), bytes: async () => bytes }
    return done({ photo_urls: [receiptUrl(world.get(Pictures).add(me.tenantId, picture))] })
  })

  api.post(PATH, async (c) => {
    const me = world.who(c)
    const fields = await fieldsOf(c)
    const shopId = world.get(Shops).of(me, textOf(fields, 'shop_id')).id
    const day = readIsoDay(fields.date) ?? refuse(422, 'date is missing')
    // Each amount becomes whole paise at once, so that the sums below are exact.
    const [paytm, night, expense, left] = AMOUNTS.map((name) => {
      const amount = fields[name]
      return isRupees(amount, 0) ? toPaise(amount) : refuse(422, `${name} must be 0 or more`)
    }) as [number, number, number, number]
    // A missing list becomes an empty one, which the count of photos below refuses.
    const photos = Array.isArray(fields.photo_urls) ? fields.photo_urls.map(String) : []
    // An expense alone makes no slip: with 200 of expense and 0 in the other three it is refused.
    if (paytm + night + left === 0) refuse(422, 'This slip is empty')
    if (expense > 0 && !textOf(fields, 'expense_note')) refuse(422, 'expense_note is missing')
    if (photos.length < 1 || photos.length > 3) refuse(422, 'One to three photos are needed')

    const key = `${shopId} ${day}`
    // 1200.50, 800, 100 and 0 are 120050 + 80000 + 10000 + 0 = 210050 paise, which gives 2100.5
    // rupees.
    const total = (paytm + night + expense + left) / 100
    // The first slip of a day gets version 1, the next one 2. The old version must be read before
    // `set` replaces it.
    const slip = { shopId, day, version: (slips.get(key)?.version ?? 0) + 1, total, photos }
    slips.set(key, slip)
    const isOfDay = (one: DailySales['all'][number]) =>
      one.shopId === shopId && one.day === day && one.status === 'approved'
    const sheets = world.get(DailySales).all.filter(isOfDay)
    const booked = sheets.reduce((paise, { amount }) => paise + toPaise(amount), 0)
    // Without an approved sheet the two book fields are left out, so that "nothing booked yet"
    // does not look like a total of 0. `fark` is positive when the slip is above the books:
    // 2100.50 against 2000 gives 100.5.
    return done({
      slip: {
        version: slip.version,
        slip_total: total,
        ...(sheets.length > 0 && { kitab_total: booked / 100, fark: (toPaise(total) - booked) / 100 }),
      },
    })
  })
})
