/*
 * Shows the suppliers as one scrolling list with the sum due to them on top, and leads to a single
 * supplier or to the form for a new one. VendorProvider holds the list: Godam starts its load and
 * hands it to LoadView, which passes the loaded vendors to Suppliers for the rows and to Total for
 * the sums. Coming back from either screen forces a reload, so that changed balances and new
 * suppliers show.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useMemo } from 'react'
import { Virtualizer } from 'virtua'
import { formatPaiseRupees, formatSignedRupees } from '#core/money/amountText.ts'
import { sumRupees } from '#core/money/rupees.ts'
import { supplierTexts } from '#data/money/suppliers/texts/index.ts'
import type { Vendor } from '#data/money/suppliers/Vendor.ts'
import { VendorProvider } from '#data/money/suppliers/VendorProvider.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { HeadedScroll, usePageScroll } from '#kit/layout/HeadedScroll.tsx'
import { ListNote } from '#kit/layout/ListNote.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { TappableRow } from '#kit/layout/TappableRow.tsx'
import { TotalCard } from '#kit/layout/TotalCard.tsx'
import { V2Page } from '#kit/layout/V2Page.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import shared from '#kit/theme/shared.module.css'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { addSupplierScreen } from './doors.ts'
import { inGodamOrder } from './inGodamOrder.ts'
import { SupplierRow } from './SupplierRow.tsx'
import { supplierScreen } from './screens.ts'
import styles from './suppliers.module.css'

const Godam = observer(function Godam({ close }: ScreenProps<object>) {
  const app = useApp()
  const t = useTexts(supplierTexts)
  const { godownAndSuppliers } = useTexts(commonTexts)
  const vendors = app.get(VendorProvider)
  // An effect may return nothing but a cleanup function, so void drops the promise.
  useEffect(() => void vendors.loadVendors(), [vendors])
  const refresh = () => vendors.loadVendors({ forceRefresh: true })
  // Counts as 0 until the list has a value; the subtitle is left out then, as it is for an empty
  // list.
  const count = vendors.list.value?.length ?? 0
  const add = async () => {
    await open(addSupplierScreen)
    // Also after a form that was left before its answer came: a user who doesn't see the supplier here adds him again.
    await refresh()
  }
  const foot = app.get(AuthProvider).may('addSuppliers') && (
    <PageFoot>
      <V2Button label={t.addSupplier} minHeight={54} testId="v2-godam-jodo" onTap={add} />
    </PageFoot>
  )
  return (
    <V2Page
      ownScroll
      title={godownAndSuppliers}
      subtitle={count > 0 && t.supplierCount(count)}
      onBack={close}
      bottom={foot}
    >
      <HeadedScroll head={false} testId="v2-godam" onRefresh={refresh}>
        <div className={styles.list}>
          <LoadView of={vendors.list} empty={<ListNote text={t.noSupplierYet} />} failed={t.suppliersDidNotLoad}>
            {(all) => <Suppliers all={all} />}
          </LoadView>
        </div>
      </HeadedScroll>
    </V2Page>
  )
})

export default Godam

/** The usual height of a row, in pixels. Without it three times as many are drawn at first. */
const ROW = 90

function Suppliers({ all }: { all: readonly Vendor[] }) {
  const vendors = useApp().get(VendorProvider)
  // Made outside the list, so that it isn't added up anew while one scrolls.
  const total = <Total key="total" of={all} />
  // The leading undefined stands for the total card, which thus scrolls along as the first row:
  // three suppliers give four rows. The order is worked out again only when the list is another
  // array.
  const rows = useMemo(() => [undefined, ...inGodamOrder(all)], [all])
  const show = async ({ id }: Vendor) => {
    await open(supplierScreen, { id })
    // Not awaited: on a bad line the supplier's row would take no other tap until then.
    void vendors.loadVendors({ forceRefresh: true })
  }
  // The list isn't a direct child of what scrolls, and virtua would take its parent for the
  // scroller, so the page's own one is passed.
  return (
    <Virtualizer item={TappableRow} scrollRef={usePageScroll()} itemSize={ROW} data={rows}>
      {(vendor) => (vendor ? <SupplierRow key={vendor.id} vendor={vendor} onTap={show} /> : total)}
    </Virtualizer>
  )
}

function Total({ of }: { of: readonly Vendor[] }) {
  const t = useTexts(supplierTexts)
  // Adds up one number per supplier among either the active or the inactive ones. Active balances
  // of 500 and 250 and an inactive one of 40 give 750 as the main amount and 40 in the line below
  // it. Purchases count active suppliers only.
  const sum = (isWanted: boolean, amount: (vendor: Vendor) => number) =>
    sumRupees(of.filter(({ isActive }) => isActive === isWanted).map(amount))
  const due = ({ outstandingBalance }: Vendor) => outstandingBalance
  // At 0 the line about inactive suppliers is left out, whether there are none or their balances
  // cancel out.
  const rest = sum(false, due)
  return (
    <TotalCard label={t.dueToAll} amount={formatSignedRupees(sum(true, due))} testId="v2-godam-kul">
      {rest !== 0 && <span data-testid="v2-godam-band">{t.toInactive(formatSignedRupees(rest))}</span>}
      <span className={shared.soft14}>
        {t.boughtSoFar(formatPaiseRupees(sum(true, ({ totalPurchases }) => totalPurchases)))}
      </span>
    </TotalCard>
  )
}
