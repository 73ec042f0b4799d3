import { toPaise } from '#core/money/rupees.ts'
import { businessToday, type IsoDay } from '#core/time/businessDay.ts'
import { readDateTime } from '#core/time/readTime.ts'
import { purchaseTotals } from '#data/stock/purchases/newPurchase.ts'
import { refuse } from '../answers.ts'
import { demoId } from '../demo.ts'
import { fullName, People, type Person } from '../people/People.ts'
import { may } from '../people/rights.ts'
import { Shelves } from '../stock/Shelves.ts'
import { StockSetups } from '../stock/StockSetups.ts'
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
  /** They came, and nobody can sell them. */
  readonly broken?: number
  /** Of one bottle, in rupees. */
  readonly cost: number
}

export interface Purchase {
  readonly id: string
  readonly tenantId: string
  readonly shopId: string
  readonly shopName: string
  /** "" when nobody knows who sold it. */
  readonly vendorId: string
  readonly vendorName: string
  /** Of the bill. */
  readonly number: string | undefined
  /** The purchase's own, where it has one. */
  readonly purchaseNumber?: string
  /** As which its photos were read. */
  readonly jobId?: string
  readonly receiptDate?: string
  readonly notes?: string
  /** What the paper says besides its lines. */
  readonly receiptNotes?: string
  /** Of its bill: their addresses. */
  readonly photos: readonly string[]
  readonly lines: readonly PurchaseLine[]
  /** As its bill says, in rupees. Without one it is what the lines come to with the tax. */
  readonly total?: number
  readonly createdBy: string
  readonly createdAt: string
  readonly status: 'pending' | 'received' | 'approved' | 'rejected' | 'cancelled'
  readonly decidedBy?: string
  readonly decidedAt?: string
  readonly reason?: string
  /** How it was paid when the goods came: by bank unless given. */
  readonly paidBy?: string
}

type NewPurchase = Pick<
  Purchase,
  | 'shopId'
  | 'shopName'
  | 'vendorId'
  | 'vendorName'
  | 'number'
  | 'photos'
  | 'lines'
  | 'jobId'
  | 'receiptDate'
  | 'notes'
  | 'receiptNotes'
  | 'total'
>

/** Bottles that came after the others. */
interface LateDelivery {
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
    for (const one of this.all) if (one.status === 'approved' || one.status === 'received') this.paidAtTheDoor(one)
    world.shows('purchases', () => this.all.map(this.toJson))
    world.shows('short_recoveries', () => this.late)
  }

  seenBy = (person: Person): readonly Purchase[] => this.all.filter(({ shopId }) => person.shopIds.includes(shopId))

  /** To whoever doesn't work in its shop it isn't there. */
  of = (person: Person, id: string): Purchase =>
    this.seenBy(person).find((one) => one.id === id) ?? refuse(404, 'No such purchase')

  /** The day in India on which its bill was written, else that of the entry. */
  dayOf = ({ receiptDate = '', createdAt }: Purchase): IsoDay =>
    businessToday(readDateTime(receiptDate) ?? new Date(createdAt))

  /** When each product was last bought in these shops. */
  lastBought(shopIds: readonly string[]): ReadonlyMap<string, string> {
    const last = new Map<string, string>()
    for (const { shopId, status, lines, createdAt } of this.all.toReversed()) {
      const counts = shopIds.includes(shopId) && (status === 'approved' || status === 'received')
      for (const { productId } of counts ? lines : []) last.set(productId, createdAt)
    }
    return last
  }

  /** From whoever may approve it, it counts at once, unless the way of its entry asks for more. */
  enter(given: NewPurchase, by: Person, counts = may(by, 'approveStockPurchases')): Purchase {
    const purchase: Purchase = {
      ...given,
      id: crypto.randomUUID(),
      purchaseNumber: `PUR-${1001 + this.all.length}`,
      tenantId: by.tenantId,
      createdBy: by.id,
      createdAt: this.world.clock.now().toISOString(),
      status: 'pending',
    }
    this.all = [purchase, ...this.all]
    return counts ? this.decide(purchase.id, by, { status: 'approved' }) : purchase
  }

  decide(id: string, by: Person, end: { status: 'approved' } | { status: 'rejected'; reason: string }): Purchase {
    const before = this.waiting(by, id)
    // What came short is looked for among the received ones.
    const isShort = end.status === 'approved' && before.lines.some(({ short }) => short > 0)
    const status: Purchase['status'] = isShort ? 'received' : end.status
    const decided: Purchase = {
      ...before,
      ...end,
      status,
      decidedBy: by.id,
      decidedAt: this.world.clock.now().toISOString(),
    }
    this.put(decided)
    if (end.status === 'approved') {
      for (const { productId, billed, short, broken = 0 } of before.lines) {
        this.world.get(Shelves).move(before.shopId, productId, billed - short - broken)
      }
      this.world.get(StockSetups).begin(before.shopId)
      this.owe(decided)
    }
    return decided
  }

  /** Whoever has entered it takes it back. No bottle has moved yet. */
  cancel(id: string, by: Person): Purchase {
    if (this.of(by, id).createdBy !== by.id) refuse(403, 'Somebody else has entered it')
    const cancelled: Purchase = { ...this.waiting(by, id), status: 'cancelled' }
    this.put(cancelled)
    return cancelled
  }

  private waiting(by: Person, id: string): Purchase {
    const purchase = this.of(by, id)
    if (purchase.status === 'pending') return purchase
    return refuse(409, { code: 'purchase_not_pending', error: `It is ${purchase.status}` })
  }

  private put(purchase: Purchase): void {
    this.all = this.all.map((one) => (one.id === purchase.id ? purchase : one))
  }

  /** As the demo's suppliers were. */
  private paidAtTheDoor(purchase: Purchase): void {
    this.owe(purchase)
    const at = `${purchase.decidedAt?.slice(0, 10)}T11:30:00.000Z`
    this.world.get(Suppliers).book({
      id: demoId(`payment for ${purchase.id}`),
      tenant_id: purchase.tenantId,
      vendor_id: purchase.vendorId,
      transaction_type: 'payment',
      transaction_date: at,
      created_at: at,
      created_by: purchase.decidedBy,
      amount: this.toJson(purchase).total_amount,
      payment_method: purchase.paidBy ?? 'Bank Transfer',
      reference_no: purchase.number ?? '',
      description: '',
    })
  }

  /** The whole bill is due: what was short still comes. */
  private owe(purchase: Purchase): void {
    const { id, vendorId, tenantId, decidedAt = '', decidedBy } = purchase
    if (!vendorId) return
    const { subtotal, total_amount, items, shop_id, shop_name, receipt_number, status } = this.toJson(purchase)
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
      tcs_amount: (toPaise(total_amount) - toPaise(subtotal)) / 100,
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
    const { lines, number, photos, status, decidedAt } = purchase
    const { subtotal, tax, roundOff, total } = purchaseTotals(
      lines.map(({ billed, cost }) => billed * cost),
      purchase.total,
    )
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
      ...(purchase.purchaseNumber && { purchase_number: purchase.purchaseNumber }),
      receipt_date: purchase.receiptDate ?? (number ? purchase.createdAt : null),
      receipt_image_url: photos[0] ?? null,
      receipt_images: photos,
      status,
      subtotal,
      tax_amount: tax,
      round_off: roundOff,
      total_amount: total,
      ...(purchase.notes && { notes: purchase.notes }),
      ...(purchase.receiptNotes && { receipt_notes: purchase.receiptNotes }),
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
