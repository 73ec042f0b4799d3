/*
 * A field that offers the shops held by `ShopSelectionProvider` and hands the whole chosen shop to
 * the caller, not just its id. Mounting it sees to it that the list is asked for, and as an
 * observer it is drawn anew when the provider's state changes. While there are no shops, a ring or
 * a retry stands below the field.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { placeOf } from '#data/people/shops/placeOf.ts'
import type { Shop } from '#data/people/shops/Shop.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { useApp } from '#l10n/useApp.ts'
import { ChoiceField } from '../controls/ChoiceField.tsx'
import { Ring } from '../controls/Ring.tsx'
import { LoadFailed } from '../layout/LoadView.tsx'

interface Props {
  label: string
  shopId: string | undefined
  look?: 'form' | 'outlined'
  /** Each shop's is this, "-" and its id. */
  testId: string
  onPick: (shop: Shop) => unknown
}

/** For which of the user's shops an entry is. */
export const ShopChoice = observer(function ShopChoice({ shopId, testId, onPick, ...field }: Props) {
  const provider = useApp().get(ShopSelectionProvider)
  const { shops, isLoading, failure, loadShops } = provider
  // A failure left over from earlier is tried again at once. `failure` isn't a dependency, so
  // failing once more starts no endless round of loads but waits for the retry. `void` keeps the
  // promise from being taken for a cleanup function.
  useEffect(() => void (provider.failure ? provider.loadShops() : provider.ensureLoaded()), [provider])
  return (
    <>
      <ChoiceField
        {...field}
        value={shopId}
        items={shops.map(({ id, name }) => ({
          value: id,
          label: [name, placeOf(id, shops)].filter(Boolean).join(' · '),
          testId: `${testId}-${id}`,
        }))}
        onPick={(id) => onPick(shops.find((shop) => shop.id === id)!)}
      />
      {shops.length === 0 && isLoading && (
        <span data-testid={`${testId}-aa-rahi`}>
          <Ring size={20} />
        </span>
      )}
      {shops.length === 0 && failure && <LoadFailed onRetry={loadShops} />}
    </>
  )
})
