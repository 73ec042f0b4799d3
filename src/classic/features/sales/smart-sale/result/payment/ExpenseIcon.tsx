import {
  BandageIcon,
  CarIcon,
  DocumentIcon,
  GroupIcon,
  HomeIcon,
  LabelIcon,
  LightningIcon,
  StockIcon,
} from '#kit/icons.ts'

const ICONS = new Map([
  ['godam_charges', StockIcon],
  ['transport', CarIcon],
  ['license_fee', DocumentIcon],
  ['staff_salary', GroupIcon],
  ['shop_rent', HomeIcon],
  ['utilities', LightningIcon],
  ['breakage', BandageIcon],
])

/** By the heading's id. Those of the firm itself have none of their own. */
export function ExpenseIcon({ id }: { id: string }) {
  const Icon = ICONS.get(id) ?? LabelIcon
  return <Icon width={16} />
}
