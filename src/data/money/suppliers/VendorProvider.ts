import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { getOrMake } from '#core/getOrMake.ts'
import { InApp } from '#core/InApp.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { soonOrNever } from '#core/pending/EqualEntry.ts'
import { LastingSave } from '#core/pending/LastingSave.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import { notReadFirst, uponNow } from '#core/pending/uponNow.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import type { Vendor, VendorBankAccountRequest, VendorRequest } from './Vendor.ts'
import { VendorAccount } from './VendorAccount.ts'
import { type VendorQuery, VendorService } from './VendorService.ts'
import { isAsSent, isSameSupplier, type NewVendor, requestOf } from './vendorChanges.ts'

/** The `code` of a refusal. */
export const SUPPLIER_IS_THERE = 'supplier_is_there'

/** The suppliers, for every screen that shows them. */
export class VendorProvider extends InApp {
  readonly list: Load<readonly Vendor[]>
  #query: VendorQuery = {}
  readonly #accounts = new Map<string, VendorAccount>()
  readonly #session = this.app.session
  readonly #clock = this.app.platform.clock
  readonly #service = this.app.get(VendorService)

  constructor(app: App) {
    super(app)
    this.list = new Load(app, (kept) => kept.get(VendorService).getVendors(this.#query))
    app.session.onChange(() => this.#accounts.clear())
  }

  /** The same supplier is the same object, so that his page shows at once what is known of him. */
  of(id: string): VendorAccount {
    return getOrMake(this.#accounts, id, () => new VendorAccount(this.app, id))
  }

  loadVendors = (query: VendorQuery = {}): Promise<void> => {
    this.#query = query
    return this.list.load()
  }

  /** Call this when something about a supplier has changed, so that no screen goes on showing old figures. */
  reload = async (id?: string): Promise<void> => {
    if (id !== undefined) await this.of(id).load()
    void this.loadVendors({ ...this.#query, forceRefresh: true })
  }

  /**
   * Adds a supplier once. If he is there already, or a colleague has just added him, that counts as saved, too: one
   * godown, one ledger. With other details he isn't changed: the refusal says `SUPPLIER_IS_THERE`.
   */
  newVendor = (): LastingSave<NewVendor> => {
    const list = () => this.#service.getVendors({ forceRefresh: true })
    const equalOf = (vendors: readonly Vendor[] = [], request: NewVendor) =>
      vendors.filter((vendor) => isSameSupplier(vendor, request))
    return new LastingSave(this.app, {
      form: 'supplier',
      place: '',
      known: this.list.fresh?.map(({ id }) => id),
      read: (json) => ({ ...(json.json as unknown as NewVendor), name: json.required('text', 'name') }),
      send: async (request, id) => {
        const equal = equalOf(await soonOrNever(this.#clock, list()), request)
        const { isOther: _, ...vendor } = request
        const data = equal.find((one) => isAsSent(one, vendor))
        if (data) return ApiResponse.done(data)
        return equal.length > 0 ? ApiResponse.notSent(SUPPLIER_IS_THERE) : this.#service.createVendor(vendor, id)
      },
      look: async (request) => {
        const { data } = await list()
        return data && equalOf(data, request).map(this.#asOurs)
      },
    })
  }

  createVendor = (sure: LastingSave<NewVendor>, request: NewVendor) => this.#told(sure.save(async () => request))

  /** One more bank account of a supplier. */
  newBankAccount = ({ id, bankAccounts }: Vendor): LastingSave<VendorBankAccountRequest> =>
    new LastingSave(this.app, {
      form: 'supplier-account',
      place: id,
      known: bankAccounts.map((one) => one.id),
      read: (json) => ({
        ...(json.json as unknown as VendorBankAccountRequest),
        account_number: json.required('text', 'account_number'),
      }),
      send: (request, requestId) => this.#service.addBankAccount(id, request, requestId),
      look: async (request) => {
        const { data } = await this.#service.getVendorDetails(id)
        return data?.bankAccounts.filter((one) => one.accountNumber === request.account_number).map(this.#asOurs)
      },
    })

  addBankAccount = (sure: LastingSave<VendorBankAccountRequest>, id: string, request: VendorBankAccountRequest) =>
    this.#told(
      sure.save(async () => request),
      id,
    )

  /** `seen`: the supplier as the form began with him. Afterwards his account holds what the server has made of it. */
  async updateVendor(saving: SureSave, seen: Vendor, typed: VendorRequest) {
    const { id } = seen
    const { vendor } = this.of(id)
    let request = typed
    const send = async (requestId: EntryId) => {
      const held = await this.#service.getVendorDetails(id)
      if (!held.data) return notReadFirst(held)
      request = uponNow(typed, requestOf(seen), requestOf(held.data))
      const answer = await this.#service.updateVendor(id, request, requestId)
      if (answer.data) vendor.take(answer.data)
      return answer
    }
    const look = async () => {
      const { data } = await this.#service.getVendorDetails(id)
      if (data) vendor.take(data)
      return data && { isDone: isAsSent(data, request) }
    }
    return this.#told(saving.save(send, look))
  }

  async #told<End>(save: Promise<End>, id?: string): Promise<End> {
    const end = await save
    if (end === 'saved') void this.reload(id)
    return end
  }

  readonly #asOurs = ({ id, createdAt }: { id: string; createdAt: Date }) => ({
    id,
    at: createdAt,
    by: this.#session.getUserId(),
  })
}
