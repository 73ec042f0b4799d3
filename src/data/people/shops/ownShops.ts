import { when } from 'mobx'
import type { App } from '#core/App.ts'
import { ShopSelectionProvider } from './ShopSelectionProvider.ts'

/**
 * The ids of the shops that the signed-in person has, for work that lies on the phone and may be another one's: that is
 * none of his business, and the server would say that it doesn't know it.
 */
export async function ownShops(app: App): Promise<ReadonlySet<string>> {
  const provider = app.get(ShopSelectionProvider)
  if (!provider.hasLoaded && !provider.isLoading) await provider.loadShops()
  await when(() => !provider.isLoading)
  return new Set(provider.shops.map(({ id }) => id))
}
