/*
 * Lists a shop's short invoices page by page, and opens each one to the panel where later
 * deliveries are recorded. The permission is looked at first, and the list is mounted, and so
 * loaded, only for someone who has it. A card mounts its panel when it is opened, so the
 * recoveries of an invoice are not asked for before that.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, useState } from 'react'
import type { App } from '#core/App.ts'
import { PagedLoad } from '#core/async/PagedLoad.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { teamTexts } from '#data/people/team/texts/index.ts'
import { ApiShortRecoveryClient, type ShortInvoice } from '#data/stock/purchases/ShortRecoveryClient.ts'
import { purchaseTexts } from '#data/stock/purchases/texts/index.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { OpenIcon } from '#kit/icons.ts'
import { LoadView, MoreButton } from '#kit/layout/LoadView.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import { V2Header } from '#kit/layout/TopBar.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import { V2Page } from '#kit/layout/V2Page.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { workTexts } from '#l10n/work/texts/index.ts'
import { ShortReceivingPanel } from './ShortReceivingPanel.tsx'
import type { ShortReceivingInput } from './screens.ts'
import styles from './shortReceiving.module.css'

type Props = ScreenProps<ShortReceivingInput>

const ShortReceiving = observer(function ShortReceiving({ shop, close }: Props) {
  const { shortReceiving } = useTexts(purchaseTexts)
  const { signInWithHigherRole } = useTexts(teamTexts)
  const isAllowed = useApp().get(AuthProvider).may('recordShortDeliveries')
  const top = <V2Header title={shortReceiving} subtitle={shop.name} onBack={close} />
  // Both branches share the same header, so one can go back without the permission too.
  return isAllowed ? (
    <Invoices shopId={shop.id} top={top} />
  ) : (
    <V2Page top={top}>
      <StateView look="v2" kind="noPermission" text={signInWithHigherRole} />
    </V2Page>
  )
})

export default ShortReceiving

/**
 * A component of its own, so that its load depends on the permission without a hook being called
 * conditionally in ShortReceiving.
 */
const Invoices = observer(function Invoices({ shopId, top }: { shopId: string; top: ReactNode }) {
  const t = useTexts(purchaseTexts)
  const { loadMore } = useTexts(workTexts)
  const invoices = useLoad((app) => shortInvoices(app, shopId), [shopId])
  return (
    <V2Page pad="12px 16px 24px" top={top} onRefresh={invoices.load}>
      <LoadView of={invoices} empty={`${t.noShortReceiving} ${t.shortReceivingWaits}`} failed={t.receivingDidNotLoad}>
        {(all) => all.map((invoice) => <InvoiceCard key={invoice.id} invoice={invoice} />)}
      </LoadView>
      <MoreButton of={invoices} label={loadMore} testId="short-receive-more" />
    </V2Page>
  )
})

/** Twenty at a time, as the server counts them: also those that lack nothing. */
function shortInvoices(app: App, shopId: string): PagedLoad<ShortInvoice> {
  const client = app.get(ApiShortRecoveryClient)
  return new PagedLoad(
    app,
    async (offset = 0) => {
      // The offset moves by what the server fetched, not by the invoices kept. With a total of 45,
      // a first page of 20 that holds 6 short invoices gives next 20, not 6; then comes 40, and
      // the last 5 make 45, which ends the list. A page with nothing fetched ends it too, as the
      // same offset would otherwise be asked for again and again. A missing page is passed on as
      // it is.
      const page = await client.listShortInvoices(shopId, offset)
      const next = offset + (page?.fetched ?? 0)
      return page && { items: page.invoices, next: page.fetched > 0 && next < page.total ? next : undefined }
    },
    ({ id }) => id,
  )
}

/**
 * Each card keeps its own open state, so several can be open at once. Closing one unmounts its
 * panel, and opening it again loads fresh figures.
 */
function InvoiceCard({ invoice }: { invoice: ShortInvoice }) {
  const { originallyShort } = useTexts(purchaseTexts)
  const { dotPair } = useTexts(workTexts)
  const [isOpen, setOpen] = useState(false)
  const { number, vendorName } = invoice
  // The number and the vendor are joined only if both are there; otherwise the one that exists
  // stands alone. The total comes from the list, so a delivery recorded in the panel below doesn't
  // change it.
  return (
    <section className={styles.card} data-open={isOpen || undefined}>
      <Tap
        className={styles.invoice}
        aria-expanded={isOpen}
        testId={`short-receive-invoice-${invoice.id}`}
        onTap={() => setOpen(!isOpen)}
      >
        <span className={styles.words}>
          <strong>{number && vendorName ? dotPair(number, vendorName) : number || vendorName}</strong>
          <span className={styles.soft}>
            {originallyShort}: {invoice.totalShort}
          </span>
        </span>
        <OpenIcon className={styles.arrow} width={24} />
      </Tap>
      {isOpen && <ShortReceivingPanel invoice={invoice} />}
    </section>
  )
}
