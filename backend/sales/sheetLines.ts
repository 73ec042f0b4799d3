import { productNamed } from '../stock/demoGoods.ts'
import type { Doubt, SaleLine } from './DailySales.ts'

/** So many bottles of one kind, at the price that is printed on them. */
export function lineOf(name: string, qty: number): SaleLine {
  const { brand, size, category, mrp: rate = 0 } = productNamed(name)
  return { category, name, brand, size, qty, rate, amount: qty * rate }
}

/** What a shop sells on a usual day, each with its part of the money. */
const USUAL_DAY: readonly (readonly [name: string, part: number])[] = [
  ['Bluekite 650', 0.19],
  ['Bluekite 330', 0.067],
  ['Thunderkite Strong 650', 0.15],
  ['Mayurgarh 750', 0.172],
  ['Mayurgarh Gold 750', 0.123],
  ['Mayurgarh 90', 0],
  ['Desi 180', 0.0891],
  ['Red Grape 750', 0.049],
]

/** The goods that make up a sheet of this amount. */
export function linesFor(total: number): readonly SaleLine[] {
  const counts = USUAL_DAY.map(([name, part]) => Math.floor((total * part) / productNamed(name).mrp!))
  const lines = USUAL_DAY.map(([name], at) => lineOf(name, counts[at]!))
  const [, beer, , , , miniature] = lines as [SaleLine, SaleLine, SaleLine, SaleLine, SaleLine, SaleLine]
  const missing = () => total - lines.reduce((sum, { amount }) => sum + amount, 0)
  const add = (line: SaleLine, bottles: number) => {
    line.qty += bottles
    line.amount += bottles * line.rate!
  }
  // Small beers make up any hundreds, and a miniature costs ten rupees more than one. Most people buy miniatures.
  const tens = Math.floor(missing() / 10) % 10
  add(miniature, Math.max(0, tens + 10 * Math.floor((missing() - tens * miniature.rate!) / (10 * miniature.rate!))))
  add(beer, Math.floor(missing() / beer.rate!))
  const rest = missing()
  // Only a test asks for an amount that no bottles come to.
  if (rest > 0) {
    miniature.qty = Math.max(1, miniature.qty)
    miniature.amount += rest
    miniature.rate = miniature.amount / miniature.qty
  }
  return lines.filter(({ qty }) => qty > 0)
}

export const totalsOf = (lines: readonly SaleLine[]) => ({
  amount: lines.reduce((sum, line) => sum + line.amount, 0),
  qty: lines.reduce((sum, line) => sum + line.qty, 0),
})

/** How a sheet stands on a page of the register. */
export const SHEET_HEADS = ['Brand', 'Sale', 'Rate', 'Amount']
export const rowOf = ({ name, qty, rate, amount }: SaleLine): string[] => [name, `${qty}`, `${rate}`, `${amount}`]

/** The same goods in more rows, as when bottles of several prices stand on the shelf. */
export function inRows(lines: readonly SaleLine[], rows: number): readonly SaleLine[] {
  const all = [...lines]
  while (all.length < rows) {
    const most = all.reduce((a, b) => (b.qty > a.qty ? b : a))
    if (most.qty < 2) break
    const qty = Math.floor(most.qty / 2)
    const amount = Math.round((most.amount * qty) / most.qty)
    all.splice(
      all.indexOf(most),
      1,
      { ...most, qty, amount },
      { ...most, qty: most.qty - qty, amount: most.amount - amount },
    )
  }
  return all
}

/** The same rows; the desk is unsure of the first ones. */
export const doubted = (lines: readonly SaleLine[], doubts: readonly Doubt[]): readonly SaleLine[] =>
  lines.map((line, at) => ({ ...line, ...(doubts[at] && { doubt: doubts[at] }) }))
