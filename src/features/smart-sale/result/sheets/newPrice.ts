/** The field shows whole rupees. Left as it was it means the exact price: ₹92.50 must not become ₹93 for everybody. */
export const newPrice = (typed: string, start: string, exact: number): number =>
  typed === start ? exact : Number(typed)
