import { ExciseProvider } from '#classic/data/reports/excise/ExciseProvider.ts'
import type { SecurityCode, SecurityCodeStatus } from '#classic/data/reports/excise/SecurityCode.ts'
import { tell } from '#classic/kit/stack/tell.tsx'
import type { App } from '#core/App.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { BrokenPictureIcon, CartIcon, NothingFoundIcon, ReturnIcon, StockIcon } from '#kit/icons.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { TONES } from '../exciseFigures.ts'

export const CODE_LOOKS: Readonly<
  Record<SecurityCodeStatus, { readonly label: string; readonly tone: string; readonly Icon: typeof StockIcon }>
> = {
  inStock: { label: 'In Stock', tone: TONES.green, Icon: StockIcon },
  sold: { label: 'Sold', tone: TONES.blue, Icon: CartIcon },
  damaged: { label: 'Damaged', tone: TONES.red, Icon: BrokenPictureIcon },
  missing: { label: 'Missing', tone: TONES.orange, Icon: NothingFoundIcon },
  returned: { label: 'Returned', tone: TONES.purple, Icon: ReturnIcon },
}

export function showCode(app: App, { securityCode, status, productId, shopId }: SecurityCode) {
  const { label, tone, Icon } = CODE_LOOKS[status]
  // The ids tell nobody which bottle it belongs on. Where no name is known, support can still look them up.
  const product = app.get(ExciseProvider).productNames.get(productId) ?? productId
  const shop = app.get(ShopSelectionProvider).dukaanein.get(shopId) ?? shopId
  return tell(
    'Security Code',
    <>
      <KeyValue label="Code" value={securityCode} />
      <KeyValue label="Status" value={label} tone={tone} />
      <KeyValue label="Product" value={product} />
      <KeyValue label="Shop" value={shop} />
    </>,
    { icon: <Icon width={24} height={24} color={tone} aria-hidden="true" />, button: 'Close', testId: 'code-details' },
  )
}

/** One code for each line that holds more than blanks, each as it was typed. */
export const codesIn = (text: string): string[] => text.split('\n').filter((line) => line.trim())
