/*
 * Holds how a security code looks in each status, shows its details in a dialog, and splits typed
 * text into codes. The list and the check both open the details through showCode, so a code reads
 * the same from either.
 */
import { tell } from '#classic/kit/stack/tell.tsx'
import type { App } from '#core/App.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { ExciseProvider } from '#data/stock/excise/ExciseProvider.ts'
import type { SecurityCode, SecurityCodeStatus } from '#data/stock/excise/SecurityCode.ts'
import { BrokenPictureIcon, CartIcon, NothingFoundIcon, ReturnIcon, StockIcon } from '#kit/icons.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { TONES } from '../exciseFigures.ts'
import { excisePageTexts } from '../texts/index.ts'

/**
 * The Record type demands an entry for every status, so a new one won't compile until it has a
 * look here.
 */
export const CODE_LOOKS: Readonly<
  Record<SecurityCodeStatus, { readonly tone: string; readonly Icon: typeof StockIcon }>
> = {
  inStock: { tone: TONES.green, Icon: StockIcon },
  sold: { tone: TONES.blue, Icon: CartIcon },
  damaged: { tone: TONES.red, Icon: BrokenPictureIcon },
  missing: { tone: TONES.orange, Icon: NothingFoundIcon },
  returned: { tone: TONES.purple, Icon: ReturnIcon },
}

/**
 * Takes the app as an argument because it is called from event handlers, where hooks can't be
 * used.
 */
export function showCode(app: App, { securityCode, status, productId, shopId }: SecurityCode) {
  const t = app.get(Bhasha).of(excisePageTexts)
  const older = app.get(Bhasha).of(olderTexts)
  const common = app.get(Bhasha).of(commonTexts)
  const { tone, Icon } = CODE_LOOKS[status]
  // The ids tell nobody which bottle it belongs on. Where no name is known, support can still look them up.
  const product = app.get(ExciseProvider).productNames.get(productId) ?? productId
  // The shop falls back to its id in the same way: with no entry for a shopId of "s7", the row
  // reads "s7".
  const shop = app.get(ShopSelectionProvider).dukaanein.get(shopId) ?? shopId
  return tell(
    t.securityCode,
    <>
      <KeyValue label={t.code} value={securityCode} />
      <KeyValue label={older.status} value={t[status]} tone={tone} />
      <KeyValue label={older.product} value={product} />
      <KeyValue label={common.shop} value={shop} />
    </>,
    {
      icon: <Icon width={24} color={tone} />,
      button: common.close,
      testId: 'code-details',
    },
  )
}

/** One code for each line that holds more than blanks, each as it was typed. */
export const codesIn = (text: string): string[] => text.split('\n').filter((line) => line.trim())
