/** No bottle costs a crore. A barcode has 8 digits or more, and a scanner writes it into whichever field is open. */
const MORE_THAN_ANY = 10_000_000

/** The price of one bottle in rupees; 0 for an empty field, undefined for what can't be a price. */
export function typedPrice(text: string): number | undefined {
  const rupees = Number(text)
  return rupees < MORE_THAN_ANY ? rupees : undefined
}
