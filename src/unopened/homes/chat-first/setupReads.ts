/*
 * Builds the questions about how far a shop's set-up has come. Each goes to the server only when
 * its function is called, and the counts fall back to 0 when the answer brings no data.
 */
import type { App } from '#core/App.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { BankService } from '#data/money/banks/BankService.ts'
import { isInUse } from '#data/money/banks/bankRules.ts'
import { UserManagementService } from '#data/people/team/UserManagementService.ts'
import { salesPage } from '#data/sales/sales/dailySalesCalls.ts'
import { ProductService } from '#data/stock/products/ProductService.ts'
import { SmartStockService } from '#data/stock/stock-setup/SmartStockService.ts'
import type { SetupReads } from '#unopened/people/onboarding/screens.ts'

const MANY = 100

/** What the card of a shop's first steps asks the server. */
export const setupReads = (app: App): SetupReads => ({
  productCount: async (shopId) => {
    // One product is enough, since the number comes from total and not from the list.
    const { data } = await app.get(ProductService).getProducts({ shopId, limit: 1 })
    return data?.total ?? 0
  },
  userCount: async () => {
    // Active users are picked out after the fetch, so the count covers this one page of up to
    // MANY.
    const answer = await app.get(UserManagementService).getUsers(1, MANY)
    return answer?.users.filter(({ isActive }) => isActive).length ?? 0
  },
  bankCount: async () => (await app.get(BankService).getBankAccounts()).data?.filter(isInUse).length ?? 0,
  approvedSales: async (shopId = '') => {
    // The answer's raw JSON is handed on as it came, for the caller to read.
    const { data } = await salesPage(app.get(ApiClient), shopId, { size: 1, window: { status: 'approved' } })
    return data?.json
  },
  stockStatus: async (shopId) => (await app.get(SmartStockService).getSetupState(shopId)).status,
})
