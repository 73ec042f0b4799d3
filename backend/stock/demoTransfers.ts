/*
 * Builds the transfers that Transfers starts with, from short stories that name shops by position
 * and products by name. Times are counted back from the world's clock, so the stories keep their
 * age whenever the world starts. Ids come from the position in the list, so moving a story gives
 * it another id and ref.
 */
import { demoId } from '../demo.ts'
import { People } from '../people/People.ts'
import { Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'
import { productIdOf } from './demoGoods.ts'
import type { Transfer } from './Transfers.ts'

const HOUR_MS = 3_600_000

type Story = Pick<Transfer, 'status' | 'notes'> & {
  /**
   * A position in the list of shops. The stories reach up to 3, so the world needs at least four
   * shops.
   */
  readonly from: number
  readonly to: number
  readonly hoursAgo: number
  readonly lines: readonly (readonly [product: string, quantity: number])[]
  readonly reason?: string
}

/** The newest first. The second one asks for more than any shop has. */
const STORIES: readonly Story[] = [
  {
    from: 1,
    to: 0,
    hoursAgo: 3,
    status: 'pending',
    notes: 'For the weekend',
    lines: [
      ['Old Fort 180ml', 12],
      ['Kingbird 650 ML', 6],
    ],
  },
  { from: 3, to: 0, hoursAgo: 26, status: 'pending', notes: '', lines: [['Coral Bay 750 ML', 480]] },
  { from: 0, to: 1, hoursAgo: 5, status: 'pending', notes: '', lines: [['White Lotus 375ml', 6]] },
  { from: 0, to: 1, hoursAgo: 98, status: 'approved', notes: '', lines: [['Monsoon Dark 180ml', 24]] },
  {
    from: 1,
    to: 0,
    hoursAgo: 122,
    status: 'rejected',
    notes: '',
    lines: [['Hill Orchard 90 ml', 48]],
    reason: 'We have enough',
  },
  { from: 0, to: 3, hoursAgo: 146, status: 'cancelled', notes: '', lines: [['River Gold 500ml', 12]] },
]

export function demoTransfers(world: World): Transfer[] {
  const shops = world.get(Shops).all
  // People are picked by their place in the list, with the second left out; another order there
  // changes who asks and who decides.
  const [owner, , manager, assistant] = world.get(People).all
  return STORIES.map(({ from, to, hoursAgo, lines, ...story }, at) => {
    const createdAt = new Date(world.clock.now().getTime() - hoursAgo * HOUR_MS).toISOString()
    // What is left of the story brings status, notes and any reason. With six stories the refs run
    // from TR-106 down to TR-101, and Transfers.ask goes on from 107.
    return {
      ...story,
      id: demoId(`transfer ${at}`),
      tenantId: shops[from]!.tenantId,
      ref: `TR-${100 + STORIES.length - at}`,
      fromShopId: shops[from]!.id,
      toShopId: shops[to]!.id,
      day: createdAt,
      lines: lines.map(([name, quantity], place) => ({
        id: demoId(`line ${place} of transfer ${at}`),
        productId: productIdOf(name),
        quantity,
      })),
      askedBy: (at === 0 ? assistant : manager)!.id,
      createdAt,
      ...(story.status !== 'pending' && { decidedBy: owner!.id }),
    }
  })
}
