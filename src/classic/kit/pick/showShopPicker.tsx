/*
 * Shows a sheet with the shops it is given and answers with the one picked, or undefined. It loads
 * nothing: the caller brings the list, and searching goes through that list on the device.
 */
import { isFound } from '#core/text/isFound.ts'
import type { Shop } from '#data/people/shops/Shop.ts'
import { shopTexts } from '#data/people/shops/texts/index.ts'
import { ShopIcon } from '#kit/icons.ts'
import { PickSheet } from '#kit/pick/PickSheet.tsx'
import { pickShape } from '#kit/pick/pick.tsx'
import { showSheet } from '#kit/stack/showSheet.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { pickTexts } from './texts/index.ts'

/**
 * All that a row and the search need, so callers can pass their own smaller kinds of shop.
 */
type PickedShop = Pick<Shop, 'id' | 'name' | 'address'>

/**
 * `S` is the caller's own type: the shop that comes back is one of those passed in, with all its
 * fields.
 */
interface ShopChoice<S> {
  readonly shops: readonly S[]
  readonly currentId?: string | undefined
  /** For many shops: a field that finds them by name and address. */
  readonly search?: boolean
  /** What is said when `shops` is empty; that there are none, unless given. */
  readonly none?: string
}

export const showShopPicker = <S extends PickedShop>(choice: ShopChoice<S>): Promise<S | undefined> =>
  showSheet<S>((close) => <ShopPicker {...choice} onPick={close} />, pickShape)

/**
 * `filter` is left out altogether unless `search` is set, as spreading false or undefined adds no
 * prop.
 */
function ShopPicker<S extends PickedShop>({
  shops,
  currentId,
  search,
  none,
  onPick,
}: ShopChoice<S> & { onPick: (shop?: S) => void }) {
  const t = useTexts(pickTexts)
  const { searchShops } = useTexts(shopTexts)
  return (
    <PickSheet<S>
      title={t.selectShop}
      items={shops}
      {...(search && { filter: findShops })}
      searchHint={searchShops}
      empty={none ?? t.noShops}
      keyOf={(shop) => shop.id}
      isSelected={(shop) => shop.id === currentId}
      row={({ name, address }) => ({ title: name, sub: address, lead: <ShopIcon /> })}
      onPick={(picked) => onPick(picked?.item)}
    />
  )
}

/**
 * Keeps the order of the list, and leaves it to `isFound` whether name or address match.
 */
const findShops = <S extends PickedShop>(shops: readonly S[], search: string): readonly S[] =>
  shops.filter(({ name, address }) => isFound(search, name, address))
