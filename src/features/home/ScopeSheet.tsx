/*
 * Lets the user pick one shop, all shops or the adding of a new one, and answers through `close`.
 * What is offered depends on the props; the search lives only as long as the sheet and narrows the
 * rows by name.
 */
import { useState } from 'react'
import { isFound } from '#core/text/isFound.ts'
import { placeOf } from '#data/people/shops/placeOf.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { shopTexts } from '#data/people/shops/texts/index.ts'
import { V2SearchField } from '#kit/controls/SearchField.tsx'
import { AddShopIcon, AppsIcon, CheckIcon, ShopIcon } from '#kit/icons.ts'
import { Row, type RowProps } from '#kit/layout/Row.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './ScopeSheet.module.css'
import type { ScopeSheetProps, V2ScopeChoice } from './V2ScopeChoice.ts'

/**
 * From this many shops on there is a search field: seven get one, six do not, and then the search
 * stays empty.
 */
const MANY_SHOPS = 7

/**
 * The answer is `{ shopId }` for a shop, `{}` for all shops and `{ addShop: true }` for a new one.
 * The last has no shopId either, so a caller must look at `addShop` before it takes a missing
 * shopId for all shops.
 */
export default function ScopeSheet(props: ScreenProps<ScopeSheetProps, V2ScopeChoice>) {
  const { shops, currentShopId, allowAll, allowAddShop, note, close } = props
  // The rows come from the `shops` prop; this list only helps `placeOf` to find the line below the
  // name.
  const known = useApp().get(ShopSelectionProvider).shops
  const t = useTexts(shopTexts)
  const common = useTexts(commonTexts)
  const { noMatches } = useTexts(commonTexts)
  const [search, setSearch] = useState('')
  // Spaces alone count as no search, so "  " keeps the row for all shops and never brings up the
  // text for no matches.
  const wanted = search.trim()
  const found = shops.filter(({ name }) => isFound(wanted, name))
  return (
    <>
      <SheetHead title={common.shop}>
        {shops.length >= MANY_SHOPS && (
          <V2SearchField hint={t.searchShops} value={search} onChange={setSearch} testId="v2-scope-search" />
        )}
      </SheetHead>
      {note && (
        <p className={styles.note} data-testid="v2-scope-note">
          {note}
        </p>
      )}
      {allowAll && !wanted && (
        <ScopeRow
          lead={<AppsIcon />}
          title={common.allShops}
          selected={!currentShopId}
          testId="v2-scope-all"
          onTap={() => close({})}
        />
      )}
      {found.map(({ id, name }) => (
        <ScopeRow
          key={id}
          lead={<ShopIcon />}
          title={name}
          sub={placeOf(id, known)}
          selected={id === currentShopId}
          testId={`v2-scope-${id}`}
          onTap={() => close({ shopId: id })}
        />
      ))}
      {wanted && found.length === 0 && <p className={styles.none}>{noMatches}</p>}
      {allowAddShop && (
        <div className={styles.add}>
          <ScopeRow
            lead={<AddShopIcon />}
            title={t.addShop}
            selected={false}
            testId="v2-dukan-jodo"
            onTap={() => close({ addShop: true })}
          />
        </div>
      )}
    </>
  )
}

/**
 * `trail` stands after the spread and is false for a row not chosen, which draws nothing.
 */
const ScopeRow = (props: Pick<RowProps, 'lead' | 'title' | 'sub' | 'testId' | 'onTap'> & { selected: boolean }) => (
  <Row {...props} look="v2" trail={props.selected && <CheckIcon className={styles.check} />} />
)
