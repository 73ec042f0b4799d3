/*
 * Lists the vendors with their totals and a search field, and leads to the form for a new vendor
 * and to the details of an existing one. `Vendors` asks the provider to load and draws its
 * observable `list` through `LoadView`, so a reload reaches the page without being passed along by
 * hand. `List` then computes totals and search results from the loaded vendors. Both ways out
 * reload afterwards, since the other screen may have changed what is shown here.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { CollapsibleSummary } from '#classic/kit/layout/CollapsibleSummary.tsx'
import { Stat } from '#classic/kit/layout/Stat.tsx'
import { formatRupees } from '#core/money/rupees.ts'
import type { Vendor } from '#data/money/suppliers/Vendor.ts'
import { VendorProvider } from '#data/money/suppliers/VendorProvider.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { V2SearchField } from '#kit/controls/SearchField.tsx'
import { AddShopIcon, HiddenIcon, OfficeIcon, VisibleIcon, WalletIcon } from '#kit/icons.ts'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Page } from '#kit/layout/Page.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { CardSkeleton, SkeletonList } from '#kit/layout/Skeleton.tsx'
import { EmptyStateWidget } from '#kit/layout/StateView.tsx'
import { CustomAppBar } from '#kit/layout/TopBar.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { findVendors } from './findVendors.ts'
import { vendorDetailScreen, vendorFormScreen } from './screens.ts'
import { VendorCard } from './VendorCard.tsx'
import styles from './vendors.module.css'

const Vendors = observer(function Vendors({ close }: ScreenProps<object>) {
  const vendors = useApp().get(VendorProvider)
  const [includeInactive, showInactive] = useState(false)
  // Serves the pull to refresh and the return from other screens, with the same choice about
  // inactive vendors as the page shows.
  const load = () => vendors.loadVendors({ includeInactive })
  // Loads on opening and again whenever the choice changes. It doesn't use `load`, which is a new
  // function at each render and as a dependency would start the effect every time. `void` keeps
  // the promise from being returned, as React takes an effect's result for its cleanup.
  useEffect(() => void vendors.loadVendors({ includeInactive }), [vendors, includeInactive])
  // The reload must wait for `open` to finish; started earlier, it could miss the vendor being
  // added.
  const add = async () => {
    await open(vendorFormScreen)
    void load()
  }
  const show = async ({ id: vendorId }: Vendor) => {
    await open(vendorDetailScreen, { vendorId })
    void load()
  }
  // The icon tells the present state, while the label names what a tap will do.
  const Eye = includeInactive ? VisibleIcon : HiddenIcon
  const eye = (
    <IconButton
      label={includeInactive ? 'Hide Inactive' : 'Show Inactive'}
      icon={<Eye width={24} height={24} aria-hidden="true" />}
      testId="vendors-inactive"
      onTap={() => showInactive(!includeInactive)}
    />
  )
  const foot = (
    <PageFoot isPlain>
      <CustomButton icon={<AddShopIcon aria-hidden="true" />} label="Add Vendor" testId="vendors-add" onTap={add} />
    </PageFoot>
  )
  return (
    <Page
      look="older"
      pad="16px"
      top={<CustomAppBar title="Godams" onBack={() => close()} actions={eye} />}
      bottom={foot}
      onRefresh={load}
    >
      <LoadView
        of={vendors.list}
        skeleton={<SkeletonList count={5} row={<CardSkeleton height={160} />} />}
        failed="Failed to Load Vendors"
        retry="Retry"
      >
        {(all) => <List all={all} onTap={show} />}
      </LoadView>
    </Page>
  )
})

export default Vendors

/**
 * The totals come from `all` and not from `found`, so typing a search doesn't change them.
 */
function List({ all, onTap }: { all: readonly Vendor[]; onTap: (vendor: Vendor) => unknown }) {
  const [query, search] = useState('')
  const found = findVendors(all, query)
  // Only active vendors are counted, but the payable sum below takes every loaded vendor, so
  // showing the inactive ones can change it while this stays. A negative balance lowers the sum:
  // 500, 0 and -200 give 300.
  const active = String(all.filter(({ isActive }) => isActive).length)
  const payable = formatRupees(all.reduce((sum, { outstandingBalance }) => sum + outstandingBalance, 0))
  const header = (
    <span className={styles.stats}>
      <Stat as="inline" label="Godams" value={active} />
      <Stat as="inline" label="Payable" value={payable} />
    </span>
  )
  // An empty result has two meanings: with a query nothing matched it, without one there are no
  // vendors to show.
  return (
    <div className={styles.cards}>
      <CollapsibleSummary id="vendors" header={header}>
        <SideBySide>
          <Stat icon={<OfficeIcon />} label="Active Vendors" value={active} />
          <Stat icon={<WalletIcon />} label="Total Outstanding" value={payable} />
        </SideBySide>
      </CollapsibleSummary>
      <V2SearchField hint="Search vendors..." value={query} onChange={search} testId="vendors-search" />
      {found.map((vendor) => (
        <VendorCard key={vendor.id} vendor={vendor} onTap={() => onTap(vendor)} />
      ))}
      {found.length === 0 &&
        (query ? (
          <EmptyStateWidget title="No Results" message={`No vendors found matching "${query}"`} />
        ) : (
          <EmptyStateWidget title="No Vendors" message="Add your first vendor to get started" />
        ))}
    </div>
  )
}
