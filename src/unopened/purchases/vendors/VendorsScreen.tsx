/*
 * Shows the suppliers with their totals, a search and the ways to add or open one. The list lives
 * in `VendorProvider`: `Vendors` asks for it at the start, when the inactive ones are switched on
 * or off, on a refresh and after coming back from another page. `LoadView` hands the loaded
 * suppliers to `List`, which searches and adds up on the device without another request.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { CollapsibleSummary } from '#classic/kit/layout/CollapsibleSummary.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { Stat } from '#classic/kit/layout/Stat.tsx'
import { formatRupees, sumRupees } from '#core/money/rupees.ts'
import type { Vendor } from '#data/money/suppliers/Vendor.ts'
import { VendorProvider } from '#data/money/suppliers/VendorProvider.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { V2SearchField } from '#kit/controls/SearchField.tsx'
import { AddShopIcon, HiddenIcon, OfficeIcon, VisibleIcon, WalletIcon } from '#kit/icons.ts'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { CardSkeleton, SkeletonList } from '#kit/layout/Skeleton.tsx'
import { EmptyStateWidget } from '#kit/layout/StateView.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { findVendors } from './findVendors.ts'
import { vendorDetailScreen, vendorFormScreen } from './screens.ts'
import { vendorTexts } from './texts/index.ts'
import { VendorCard } from './VendorCard.tsx'
import styles from './vendors.module.css'

const Vendors = observer(function Vendors({ close }: ScreenProps<object>) {
  const t = useTexts(vendorTexts)
  const { retry } = useTexts(commonTexts)
  const vendors = useApp().get(VendorProvider)
  const [includeInactive, showInactive] = useState(false)
  // Made anew at each render, so a reload uses the current choice about inactive suppliers.
  const load = () => vendors.loadVendors({ includeInactive })
  // Calls the provider itself instead of `load`: as a dependency, `load` would differ at every
  // render and start the loading again each time. `void` keeps the promise from being returned as
  // a cleanup.
  useEffect(() => void vendors.loadVendors({ includeInactive }), [vendors, includeInactive])
  const add = async () => {
    // The reload waits for the form and follows whatever its outcome, as the answer is not looked
    // at.
    await open(vendorFormScreen)
    void load()
  }
  const show = async ({ id: vendorId }: Vendor) => {
    // The supplier may have been changed on his own page, so the list is asked for again
    // afterwards.
    await open(vendorDetailScreen, { vendorId })
    void load()
  }
  // The icon shows how things stand now, while the label names what a tap will do.
  const Eye = includeInactive ? VisibleIcon : HiddenIcon
  const eye = (
    <IconButton
      label={includeInactive ? t.hideInactive : t.showInactive}
      icon={<Eye width={24} />}
      testId="vendors-inactive"
      onTap={() => showInactive(!includeInactive)}
    />
  )
  const foot = (
    <PageFoot isPlain>
      <CustomButton icon={<AddShopIcon />} label={t.addVendor} testId="vendors-add" onTap={add} />
    </PageFoot>
  )
  return (
    <Page pad="16px" title={t.godams} onBack={close} actions={eye} bottom={foot} onRefresh={load}>
      <LoadView
        of={vendors.list}
        skeleton={<SkeletonList count={5} row={<CardSkeleton height={160} />} />}
        failed={t.notLoaded}
        retry={retry}
      >
        {(all) => <List all={all} onTap={show} />}
      </LoadView>
    </Page>
  )
})

export default Vendors

/**
 * Not an observer: it draws from `all` alone and follows when a new list is passed in.
 */
function List({ all, onTap }: { all: readonly Vendor[]; onTap: (vendor: Vendor) => unknown }) {
  const t = useTexts(vendorTexts)
  const [query, search] = useState('')
  const found = findVendors(all, query)
  // Both figures are taken from `all`, not from `found`, so they stand still during a search. With
  // three suppliers loaded and one of them inactive, the count is 2, while the payable sum covers
  // all three.
  const active = String(all.filter(({ isActive }) => isActive).length)
  const payable = formatRupees(sumRupees(all.map(({ outstandingBalance }) => outstandingBalance)))
  const header = (
    <span className={styles.stats}>
      <Stat as="inline" label={t.godams} value={active} />
      <Stat as="inline" label={t.payable} value={payable} />
    </span>
  )
  // An empty result has two texts: with a query it says that nothing matches, without one it
  // invites the user to add the first supplier.
  return (
    <div className={styles.cards}>
      <CollapsibleSummary id="vendors" header={header}>
        <SideBySide>
          <Stat icon={<OfficeIcon />} label={t.activeVendors} value={active} />
          <Stat icon={<WalletIcon />} label={t.totalOutstanding} value={payable} />
        </SideBySide>
      </CollapsibleSummary>
      <V2SearchField hint={t.search} value={query} onChange={search} testId="vendors-search" />
      {found.map((vendor) => (
        <VendorCard key={vendor.id} vendor={vendor} onTap={() => onTap(vendor)} />
      ))}
      {found.length === 0 &&
        (query ? (
          <EmptyStateWidget title={t.noResults} message={t.noneMatching(query)} />
        ) : (
          <EmptyStateWidget title={t.noVendors} message={t.addFirst} />
        ))}
    </div>
  )
}
