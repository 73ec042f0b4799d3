import { mapConcurrent } from '#core/async/mapConcurrent.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import type { StockState } from '#data/stock/stock-setup/SmartStockService.ts'
import type { V2KaamHaal, V2KaamPankti, V2ShuruatHaal } from './V2ShuruatHaal.ts'

export interface NamedShop {
  readonly id: string
  readonly name: string
}

/** How the server is asked. What failed is undefined, or a state without a status. */
export interface SetupQuestions {
  ask(path: string, query: Readonly<Record<string, string>>): Promise<unknown>
  stockState(shopId: string): Promise<StockState | undefined>
}

/**
 * What is done in these shops, and what isn't. `done` holds the steps that were seen done, and gets the others: a shop
 * takes none of them back, and a firm of forty shops would be asked about eighty steps each time.
 */
export async function loadShuruatHaal(
  server: SetupQuestions,
  all: readonly NamedShop[],
  done: Set<string> = new Set(),
): Promise<V2ShuruatHaal> {
  const shops = all.filter(({ id }) => id.trim())
  const sales = { status: 'approved', page_size: '1' }
  const unlessDone = (step: string, ask: () => Promise<V2KaamHaal>) => async () => {
    const haal = done.has(step) ? 'hua' : await ask()
    if (haal === 'hua') done.add(step)
    return haal
  }
  const questions: (() => Promise<unknown>)[] = [
    () => server.ask('/api/admin/users', { page: '1', page_size: '100' }),
    () => server.ask('/api/finance/bank-accounts', { is_active: 'true' }),
    ...shops.flatMap(({ id }) => [
      unlessDone(`stock ${id}`, async () => stockHaal(await server.stockState(id))),
      unlessDone(`bikri ${id}`, async () => {
        const answer = await server.ask('/api/sales/daily-sales', { shop_id: id, ...sales })
        return enough(listIn(answer, 'records')?.filter(isApproved), 1)
      }),
    ]),
  ]
  const [users, accounts, ...ofShops] = await mapConcurrent(questions, (question) => question())
  const states = shops.map((shop, index) => ({
    shop,
    stock: ofShops[2 * index] as V2KaamHaal,
    bikri: ofShops[2 * index + 1] as V2KaamHaal,
  }))
  return {
    stock: fold(states.map(({ shop, stock: haal }) => ({ shop, haal }))),
    team: { haal: enough(listIn(users, 'users')?.filter(isActive), 2) },
    bank: { haal: enough(listIn(accounts, 'bank_accounts')?.filter(isOpenAccount), 1) },
    bikri: fold(states.map(({ shop, bikri: haal }) => ({ shop, haal }))),
    multiShop: shops.length >= 2,
  }
}

const listIn = (answer: unknown, key: string): JsonObject[] | undefined => {
  const list = isJsonObject(answer) ? answer[key] : undefined
  return Array.isArray(list) ? list.filter(isJsonObject) : undefined
}

const isActive = (record: JsonObject) => record.is_active !== false
const isOpenAccount = (account: JsonObject) => isActive(account) && (account.deleted_at ?? null) === null
const plain = (status: unknown) =>
  String(status ?? '')
    .trim()
    .toLowerCase()
const isApproved = ({ status }: JsonObject) => plain(status) === 'approved'

const enough = (found: readonly unknown[] | undefined, wanted: number): V2KaamHaal =>
  found ? (found.length < wanted ? 'baaki' : 'hua') : 'anjaan'

const STOCK: Readonly<Record<string, V2KaamHaal>> = { applied: 'hua', submitted: 'parkhiKePaas', none: 'baaki' }
const stockHaal = (state: StockState | undefined): V2KaamHaal => STOCK[plain(state?.status)] ?? 'anjaan'

/** One line for all shops: it names the first one that isn't ready, else the first of which nothing is known. */
function fold(states: readonly { shop: NamedShop; haal: V2KaamHaal }[]): V2KaamPankti {
  const open =
    states.find(({ haal }) => haal === 'baaki' || haal === 'parkhiKePaas') ?? states.find(({ haal }) => haal !== 'hua')
  if (open) return { haal: open.haal, shopId: open.shop.id, shopNaam: open.shop.name }
  return { haal: states.length > 0 ? 'hua' : 'anjaan' }
}
