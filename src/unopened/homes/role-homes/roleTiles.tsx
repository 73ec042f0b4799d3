/*
 * Holds the tiles of the admin, manager and assistant manager homes, and the grid that draws them.
 * A tile says where it leads either by a key of `homePlaces` or by a function, and RoleTiles turns
 * both into one call with the app. Tiles that admins and managers share are single constants, so
 * changing one changes both homes.
 */
import type { ReactNode } from 'react'
import {
  BankIcon,
  CartIcon,
  ChartIcon,
  GridIcon,
  PeopleIcon,
  SaleIcon,
  ShopIcon,
  StockIcon,
  SwapIcon,
  WalletIcon,
} from '#kit/icons.ts'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { useApp } from '#l10n/useApp.ts'
import { HomeActionButton } from '#unopened/kit/controls/HomeActionButton.tsx'
import { type HomePlace, homePlaces, type OpenPlace } from './places.ts'

interface RoleTile {
  /**
   * Also serves as React key and as the end of the test id, so it must be unique within a list.
   */
  readonly label: string
  readonly icon: ReactNode
  readonly color?: string
  /**
   * A function is for a place outside `homePlaces`, such as the manager's sheet.
   */
  readonly place: HomePlace | OpenPlace
}

const enterSale: RoleTile = { label: 'Enter Sale', icon: <SaleIcon />, place: 'sale' }
const cash: RoleTile = { label: 'Cash', icon: <WalletIcon />, color: 'var(--amber-live)', place: 'cash' }
const team: RoleTile = { label: 'Team', icon: <PeopleIcon />, color: 'var(--blue-live)', place: 'team' }

export const adminTiles: readonly RoleTile[] = [
  enterSale,
  cash,
  team,
  { label: 'Shops', icon: <ShopIcon />, color: 'var(--green-live)', place: 'shops' },
  { label: 'Sale Reports', icon: <ChartIcon />, color: 'var(--blue-live)', place: 'saleReports' },
  { label: 'Purchase Report', icon: <CartIcon />, color: 'var(--purple)', place: 'purchaseReport' },
  { label: 'Finance', icon: <BankIcon />, color: 'var(--accent)', place: 'finance' },
  { label: 'Stock Transfers', icon: <SwapIcon />, color: 'var(--indigo)', place: 'transfers' },
]

/**
 * A function because the last tile needs an action that belongs to the manager's page. Each call
 * makes a new array, but the labels as keys let React keep the buttons.
 */
export const managerTiles = (showMore: OpenPlace): readonly RoleTile[] => [
  enterSale,
  cash,
  team,
  { label: 'More', icon: <GridIcon />, color: 'var(--ink-soft)', place: showMore },
]

export const assistantTiles: readonly RoleTile[] = [
  { label: 'Daily Sale', icon: <SaleIcon />, place: 'sale' },
  { label: 'Inventory', icon: <StockIcon />, color: 'var(--green-live)', place: 'inventory' },
]

/** Two in a row. */
export function RoleTiles({ tiles }: { tiles: readonly RoleTile[] }) {
  const app = useApp()
  return (
    <SideBySide keepsWords min={150}>
      {tiles.map(({ place, ...tile }) => {
        // 'cash' becomes `homePlaces.cash`, while `showMore` is used as it is. The annotation
        // gives them one signature, so those that take no app can be called with it too. `place`
        // was split off above to keep it out of the button's props.
        const openPlace: OpenPlace = typeof place === 'string' ? homePlaces[place] : place
        const testId = `home-tile-${tile.label}`
        return <HomeActionButton key={tile.label} {...tile} testId={testId} onTap={() => openPlace(app)} />
      })}
    </SideBySide>
  )
}
