import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { rupeesToType } from '#core/money/rupees.ts'
import { readTypedRupees } from '#core/money/typedAmount.ts'
import { Entry } from '#core/pending/Entry.ts'
import type { OlderEntry } from '#core/pending/olderEntries.ts'
import { typedIn } from '#core/pending/typedIn.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { PENDING_WRITES_BOX } from '#core/session/PuraniAppSafai.ts'
import type { FeeMethod, LicenseFee } from '#data/stock/excise/ExciseApiService.ts'
import type { ExciseLicense } from '#data/stock/excise/ExciseLicense.ts'
import { ExciseProvider } from '#data/stock/excise/ExciseProvider.ts'

/** Nobody could ever find out whether a fee was paid that only this phone knew of. */
export const NO_ROOM = 'no_room'

/** A licence's fee. No list of the server's shows it: it goes out again as it was, and counts by its id. */
export class FeeState extends InApp {
  amount: string
  method: FeeMethod = 'cash'
  reference = ''
  readonly entry: Entry<LicenseFee>

  constructor(app: App, { id: licenseId, monthlyFee }: Pick<ExciseLicense, 'id' | 'monthlyFee'>) {
    super(app)
    this.amount = rupeesToType(monthlyFee)
    const { feeBooking } = app.get(ExciseProvider)
    this.entry = new Entry(app, {
      form: `licence-fee|${licenseId}`,
      typed: typedIn(this, 'amount', 'method', 'reference'),
      waits: false,
      day: 'none',
      request: () => ({ licenseId, amount: this.rupees!, method: this.method, reference: this.reference }),
      older: [olderFee(app, licenseId)],
      ...feeBooking,
      send: async (fee, id, first) =>
        this.entry.isKept ? feeBooking.send(fee, id, first) : ApiResponse.notSent(NO_ROOM),
    })
    makeState(this, { entry: false })
  }

  get rupees(): number | undefined {
    return readTypedRupees(this.amount) || undefined
  }

  change(typed: Partial<Pick<FeeState, 'amount' | 'method' | 'reference'>>) {
    Object.assign(this, typed)
  }
}

/** The version before kept its id, and one before that only that there was one: its user is told. */
const olderFee = (app: App, licenseId: string): OlderEntry<LicenseFee> => ({
  sent: async () => {
    const box = app.platform.boxes.open(PENDING_WRITES_BOX)
    const key = ['excise_fee', app.session.owner, licenseId].join('|')
    const text = await box.get(key)
    return text === undefined ? undefined : { json: readFee(String(text)), forget: () => box.delete(key) }
  },
  typed: ({ amount, method, reference }: LicenseFee) => ({ amount: rupeesToType(amount), method, reference }),
})

function readFee(text: string) {
  try {
    const { id, at: since, fee: entry } = JSON.parse(text)
    return { id, since, entry }
  } catch {
    return {}
  }
}
