/*
 * Shows the selected shop on a card and lets the user change it. The card's tap depends on what is
 * known: it chooses among several shops, tries a failed load again, or does nothing.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { placeOf } from '#data/people/shops/placeOf.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { shopTexts } from '#data/people/shops/texts/index.ts'
import { DropDownIcon, ShopIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { choose } from '#kit/stack/choose.tsx'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { toolTexts } from './texts/index.ts'

/** On which shop the tools work. Not all of them say it, and goods would be entered in another one. */
export const ToolShop = observer(function ToolShop() {
  // The methods are taken off the provider and called without it, so they have to be bound to it.
  const { shops, selectedShop, hasLoaded, failure, ensureLoaded, loadShops, selectShopById } =
    useApp().get(ShopSelectionProvider)
  const t = useTexts(shopTexts)
  const { shopExplained } = useTexts(toolTexts)
  // "void" drops the promise: React would take a returned value for the effect's cleanup.
  useEffect(() => void ensureLoaded(), [ensureLoaded])
  const change = async () => {
    const options = shops.map(({ id, name }) => {
      const sub = placeOf(id, shops)
      // Without a place the key sub is left out altogether, not set to undefined.
      return { value: id, label: name, testId: `tools-shop-${id}`, ...(sub && { sub }) }
    })
    const id = await choose({
      as: 'sheet',
      title: t.chooseShop,
      options,
      ...(selectedShop && { selected: selectedShop.id }),
    })
    // Closing the sheet without a choice gives no id, and the selected shop stays.
    if (id) await selectShopById(id)
  }
  // Stands in for the name while no shop is selected. A failure comes first, so that a failed load
  // isn't told as having no shops.
  const missing = failure ? t.shopsDidNotLoad : hasLoaded ? t.noShopsYet : '…'
  // Two shops or more open the choice. With fewer, a tap loads again only if none is selected and
  // the load failed; a single selected shop gets no tap.
  const onTap = shops.length > 1 ? change : !selectedShop && failure ? loadShops : undefined
  // The arrow appears only where a tap opens the choice, not where it loads again.
  return (
    <Card pad="12px 14px" gap="0 0 12px" testId="tools-shop" onTap={onTap}>
      <Row
        inCard
        lead={<ShopIcon width={26} />}
        title={selectedShop?.name ?? missing}
        sub={selectedShop && shopExplained}
        trail={onTap === change && <DropDownIcon width={26} />}
      />
    </Card>
  )
})
