/** How far a shop's first stock is: not sent, with our team that checks it, or in the shop's books. */
export type StockJaanch = 'nahiBheja' | 'parkhiKePaas' | 'lagGaya'

/** Under this key the phone's preferences hold "true" once it has sent the shop's register. */
export const stockSentBy = (shopId: string) => `stock_jaanch_bheja_${shopId}`
