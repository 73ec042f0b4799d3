import { refuse } from '../answers.ts'
import { fullName, People, type Person } from '../people/People.ts'
import { Shelves } from '../stock/Shelves.ts'
import { Suppliers } from '../suppliers/Suppliers.ts'
import type { World } from '../World.ts'
import { demoPurchases } from './demoPurchases.ts'

export interface PurchaseLine {
  readonly id: string
  productId: string
  readonly name: string
  readonly brand: string
  readonly size: string
  readonly billed: number
  /** So many of them weren't there when the goods came. */
  readonly short: number
  /** Of one bottle, in rupees. */
  readonly cost: number
}

export interface Purchase {
  readonly id: string
  readonly tenantId: string
  readonly shopId: string
  readonly shopName: string
  readonly vendorId: string
  readonly vendorName: string
  readonly number: string | undefined
  readonly photo: string | undefined
  readonly lines: readonly PurchaseLine[]
  readonly createdBy: string
  readonly createdAt: string
  readonly status: 'pending' | 'received' | 'approved' | 'rejected' | 'cancelled'
  readonly decidedBy?: string
  readonly decidedAt?: string
  readonly reason?: string
}

/** Bottles that came after the others. */
export interface LateDelivery {
  readonly key: string
  readonly purchaseId: string
  readonly itemId: string
  readonly quantity: number
  readonly reference: string
  readonly by: string
  readonly at: string
}

/** What the shops have bought, and what came of it later. */
export class Purchases {
  /** The newest first. */
  all: readonly Purchase[]
  late: readonly LateDelivery[] = []
  private readonly world: World

  constructor(world: World) {
    this.world = world
    this.all = demoPurchases(world)
    world.shows('purchases', () => this.all.map(this.toJson))
    world.shows('short_recoveries', () => this.late)
  }

  seenBy = (person: Person): readonly Purchase[] => this.all.filter(({ shopId }) => person.shopIds.includes(shopId))

  /** To whoever doesn't work in its shop it isn't there. */
  of = (person: Person, id: string): Purchase =>
    this.seenBy(person).find((one) => one.id === id) ?? refuse(404, 'No such purchase')

  decide(id: string, by: Person, end: { status: 'approved' } | { status: 'rejected'; reason: string }): Purchase {
    const before = this.of(by, id)
    if (before.status !== 'pending') refuse(409, { code: 'purchase_not_pending', error: `It is ${before.status}` })
    const decided = { ...before, ...end, decidedBy: by.id, decidedAt: this.world.clock.now().toISOString() }
    this.all = this.all.map((one) => (one.id === id ? decided : one))
    if (end.status === 'approved') {
      for (const { productId, billed, short } of before.lines) {
        this.world.get(Shelves).move(before.shopId, productId, billed - short)
      }
      this.owe(decided)
    }
    return decided
  }

  /** The whole bill is due: what was short still comes. */
  private owe(purchase: Purchase): void {
    const { id, vendorId, tenantId, decidedAt = '', decidedBy } = purchase
    const { subtotal, tax_amount, total_amount, items, shop_id, shop_name, receipt_number, status } =
      this.toJson(purchase)
    this.world.get(Suppliers).book({
      id,
      tenant_id: tenantId,
      vendor_id: vendorId,
      transaction_type: 'purchase',
      transaction_date: decidedAt,
      created_at: decidedAt,
      created_by: decidedBy,
      reference_no: receipt_number ?? '',
      description: '',
      shop_id,
      shop_name,
      status,
      subtotal,
      tcs_amount: tax_amount,
      amount: total_amount,
      items: items.map(({ cost_price, ...item }) => ({ ...item, unit_price: cost_price })),
    })
  }

  broughtLater = (itemId: string): number =>
    this.late.reduce((sum, one) => (one.itemId === itemId ? sum + one.quantity : sum), 0)

  deliver(purchase: Purchase, line: PurchaseLine, delivery: Omit<LateDelivery, 'at'>): void {
    this.late = [...this.late, { ...delivery, at: this.world.clock.now().toISOString() }]
    this.world.get(Shelves).move(purchase.shopId, line.productId, delivery.quantity)
  }

  toJson = (purchase: Purchase) => {
    const { lines, number, photo, status, decidedAt } = purchase
    const paise = lines.reduce((sum, { billed, cost }) => sum + billed * cost * 100, 0)
    const tax = Math.round(paise * 0.02)
    const total = Math.round((paise + tax) / 100) * 100
    const creator = this.world.get(People).withId(purchase.createdBy)
    const decider = this.world.get(People).withId(purchase.decidedBy ?? '')
    return {
      id: purchase.id,
      shop_id: purchase.shopId,
      shop_name: purchase.shopName,
      vendor_id: purchase.vendorId,
      vendor_name: purchase.vendorName,
      invoice_number: number ?? null,
      receipt_number: number ?? null,
      receipt_date: number ? purchase.createdAt : null,
      receipt_image_url: photo ?? null,
      status,
      subtotal: paise / 100,
      tax_amount: tax / 100,
      round_off: (total - paise - tax) / 100,
      total_amount: total / 100,
      created_by_id: purchase.createdBy,
      created_by_name: creator && fullName(creator),
      created_by_role: creator?.role,
      created_at: purchase.createdAt,
      ...(decider && status === 'approved' && { approved_by_name: fullName(decider), approved_at: decidedAt }),
      ...(status === 'received' && { received_at: decidedAt }),
      ...(status === 'rejected' && { rejection_reason: purchase.reason, rejected_at: decidedAt }),
      items: lines.map((line) => ({
        id: line.id,
        product_id: line.productId,
        product_name: line.name,
        brand_name: line.brand,
        size: line.size,
        quantity: line.billed,
        cost_price: line.cost,
        total_amount: line.billed * line.cost,
        short_received: line.short,
      })),
    }
  }
}
