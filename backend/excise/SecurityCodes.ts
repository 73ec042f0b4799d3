/*
 * Holds the security codes of the first shop, built once from a table of statuses and counts. The
 * objects are shared: a status changed by a route is seen by later reads through seenBy.
 */
import { demoId } from '../demo.ts'
import type { Person } from '../people/People.ts'
import { Shops } from '../shops/Shops.ts'
import { USUAL } from '../stock/demoGoods.ts'
import type { World } from '../World.ts'

/** What the state takes for each bottle that is sold, in rupees. */
export const FEE_PER_BOTTLE = 50

export type CodeStatus = 'in_stock' | 'sold' | 'damaged' | 'missing' | 'returned'

export interface SecurityCode {
  readonly id: string
  readonly code: string
  readonly productId: string
  readonly shopId: string
  status: CodeStatus
  /** Why it counts as damaged. */
  reason?: string
}

/**
 * The counts add up to 300, and their order decides which codes get which status: UP26000181 is
 * the first sold one.
 */
const DEMO: readonly (readonly [status: CodeStatus, count: number])[] = [
  ['in_stock', 180],
  ['sold', 90],
  ['damaged', 12],
  ['missing', 8],
  ['returned', 10],
]

export class SecurityCodes {
  /** "UP26000001" to "UP26000300". */
  readonly all: SecurityCode[]

  constructor(world: World) {
    const shopId = world.get(Shops).all[0]!.id
    const statuses = DEMO.flatMap(([status, count]) => Array.from({ length: count }, () => status))
    // Products are dealt out in turn, starting again with the first when the usual goods run out.
    this.all = statuses.map((status, at) => ({
      id: demoId(`security code ${at}`),
      code: `UP${26_000_001 + at}`,
      productId: USUAL[at % USUAL.length]!.id,
      shopId,
      status,
    }))
    world.shows('security_codes', () => this.all)
  }

  seenBy = (person: Person): SecurityCode[] => this.all.filter(({ shopId }) => person.shopIds.includes(shopId))
}
