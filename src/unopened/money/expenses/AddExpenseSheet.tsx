/*
 * Builds the rows for a day's expense entry and leaves the typing, the sum and the checking to
 * AmountSheet. The caller speaks in heading names, while AmountSheet works by row id, so amounts
 * are turned from names to ids on the way in and back to names on the way out. Nothing is stored
 * here: the result leaves through close as a map from name to rupees.
 */
import { formatRupees } from '#core/money/rupees.ts'
import * as icons from '#kit/icons.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import type { ExpenseHeadings } from '#unopened/money/expenses/screens.ts'
import { AmountSheet } from './AmountSheet.tsx'

const ICONS = new Map([
  ['godam_charges', icons.WarehouseIcon],
  ['transport', icons.LorryIcon],
  ['license_fee', icons.PaperIcon],
  ['staff_salary', icons.GroupIcon],
  ['shop_rent', icons.ShopIcon],
  ['utilities', icons.PlugIcon],
  ['breakage', icons.BrokenPictureIcon],
  ['cooler_rent', icons.SnowflakeIcon],
  ['loading_unloading', icons.StockIcon],
  ['muneem', icons.CalculatorIcon],
  ['electricity', icons.LightningIcon],
  ['cleaning', icons.CleaningIcon],
  ['police_local', icons.ShieldIcon],
  ['misc', icons.DotsIcon],
])

export default function AddExpenseSheet({
  headings,
  amounts = {},
  close,
}: ScreenProps<ExpenseHeadings, ReadonlyMap<string, number>>) {
  const isOffered = (name: string) => headings.some((heading) => heading.name === name)
  // Amounts whose name is on no offered heading get a row of their own. Without it they would
  // vanish from the answer, which takes the place of what the day had.
  const others = Object.keys(amounts).filter((name) => !isOffered(name))
  // A name may be the id of another heading.
  const rows = [...headings, ...others.map((name) => ({ id: `other ${name}`, name }))]
  // Leads back from row id to name when the sheet is done. It is built from the same rows that
  // AmountSheet gets, so each id that comes back is found here.
  const nameOf = new Map(rows.map(({ id, name }) => [id, name]))
  return (
    <AmountSheet
      title="Add Expense"
      subtitle="Daily shop expenses"
      start={Object.fromEntries(rows.flatMap(({ id, name }) => (amounts[name] ? [[id, amounts[name]]] : [])))}
      rows={rows.map(({ id, name }) => {
        // Rows made from leftover names have ids like "other Tea", which match no key above, so
        // they get the receipt icon, as do headings with an unlisted id.
        const Icon = ICONS.get(id) ?? icons.ReceiptIcon
        return { id, label: name, icon: <Icon /> }
      })}
      hint="0"
      totalLabel="Total Expenses"
      total={(rupees) => formatRupees(rupees, { paise: 'whenNeeded', grouped: false, sign: '₹ ' })}
      button="Add Expenses"
      onDone={(amounts) => close(new Map([...amounts].map(([id, amount]) => [nameOf.get(id)!, amount])))}
    />
  )
}
