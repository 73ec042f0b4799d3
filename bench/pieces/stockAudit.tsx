/*
 * Opens the physical audit screen on an audit that already has 300 counted products. Session and
 * shops come first, because the audit is started for the first shop's id. The counts go into the
 * shared `ActiveAudit` of the app before the pages are mounted, so the screen opens with all of
 * them.
 */
import { physicalAuditScreen } from '#classic/features/stock/audits/screens.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { ActiveAudit } from '#data/stock/audits/ActiveAudit.ts'
import { open } from '#kit/stack/open.tsx'
import { textsIn } from '#l10n/LanguageTexts.ts'
import { benchApp } from './benchChat.ts'
import { showPages } from './showPages.tsx'

const COUNTED = 300

/** An audit of bottles that is far on, to which nothing of the app leads. */
export default async function stockAudit(): Promise<void> {
  const { app, connectivity } = benchApp()
  connectivity.become('wifi')
  await textsIn('en').load()
  await app.get(AuthProvider).restoreSession()
  const shops = app.get(ShopSelectionProvider)
  await shops.ensureLoaded()
  const audit = app.get(ActiveAudit)
  await audit.startAudit({ shopId: shops.shops[0]!.id, type: 'inventory' })
  // The second argument runs from '0' to '29' and starts again, so each value is given to ten
  // products.
  for (let at = 0; at < COUNTED; at++) {
    const counted = { productId: `p${at}`, productName: `Old Fort ${at}`, sku: undefined, unitPrice: 620 }
    audit.countProduct({ ...counted, expectedQuantity: 24, actualQuantity: 0, variance: 0 }, String(at % 30))
  }
  showPages(app)
  void open(physicalAuditScreen)
}
