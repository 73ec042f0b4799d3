import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { getOrMake } from '#core/getOrMake.ts'
import { InApp } from '#core/InApp.ts'
import type { Booking } from '#core/pending/Booking.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { knownByList } from '#core/pending/knownByList.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import { notReadFirst, uponNow } from '#core/pending/uponNow.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { isSameWording } from '#core/text/isSameWording.ts'
import type { Vendor, VendorBankAccount, VendorBankAccountRequest, VendorRequest } from './Vendor.ts'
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
   * If he is there already, or a colleague has just added him, that counts as saved, too: one godown, one ledger. With other
   * details he isn't changed: the refusal says `SUPPLIER_IS_THERE`.
   */
  readonly newVendor: Booking<NewVendor> = {
    ...knownByList(async (request) =>
      (await this.#like(request))?.filter((one) => isAsSent(one, plainRequest(request))),
    ),
    send: async (request, id) => {
      const vendor = plainRequest(request)
      const equal = (await this.#like(request)) ?? []
      const data = equal.find((one) => isAsSent(one, vendor))
      if (data) return ApiResponse.done(data)
      return equal.length > 0 ? ApiResponse.notSent(SUPPLIER_IS_THERE) : this.#service.createVendor(vendor, id)
    },
    onSaved: () => void this.reload(),
  }

  /** Whom a saved entry means: somebody new, or one who was there already. undefined: nobody can say now. */
  savedAs = async (request: NewVendor): Promise<Vendor | undefined> =>
    (await this.#like(request))?.find((one) => isAsSent(one, plainRequest(request)))

  async #like(request: NewVendor): Promise<readonly Vendor[] | undefined> {
    const { data } = await this.#service.getVendors({ forceRefresh: true })
    return data?.filter((vendor) => isSameSupplier(vendor, request))
  }

  /** One more bank account of a supplier. */
  newBankAccount = (id: string): Booking<VendorBankAccountRequest> => ({
    ...knownByList(async (request) => {
      const { data } = await this.#service.getVendorDetails(id)
      const isSame = ({ accountNumber, bankName, accountHolder }: VendorBankAccount) =>
        accountNumber === request.account_number &&
        isSameWording(bankName, request.bank_name) &&
        isSameWording(accountHolder, request.account_holder)
      return data?.bankAccounts.filter(isSame)
    }),
    send: (request, requestId) => this.#service.addBankAccount(id, request, requestId),
    onSaved: () => void this.reload(id),
  })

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
    const end = await saving.save(send, look)
    if (end === 'saved') void this.reload()
    return end
  }
}

const plainRequest = ({ isOther: _, ...vendor }: NewVendor): VendorRequest => vendor
