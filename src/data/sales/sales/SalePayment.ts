/** How a sale was paid, in rupees. NaN: what somebody has typed there is no amount, and the sale can't be booked. */
export interface SalePayment {
  readonly cash: number
  readonly card: number
  readonly upi: number
  readonly credit: number
}

export const NOTHING_PAID: SalePayment = { cash: 0, card: 0, upi: 0, credit: 0 }
