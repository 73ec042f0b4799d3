/*
 * Plays through a tip whose sending failed and which is taken up again after a restart, with
 * another shop chosen. Two apps follow each other on the same platform and the same test server,
 * so what the first one stored is there for the second.
 */
import { expect, test, vi } from 'vitest'
import { Tips } from '#backend/tips/Tips.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { TipsState } from '#data/money/tips/TipsState.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { typedForm } from '#kit/forms/useTyped.ts'
import { testView } from '#kit/testView.tsx'
import { newTipEntry, typedTip } from './newTipEntry.ts'
import { showAddTip } from './showAddTip.tsx'

test('a tip that was on its way when the app ended names its shop, whichever is chosen by then', async () => {
  const { app: before, platform, world, order } = testApp()
  await signIn({ app: before, world }, '9000000001')
  const shops = before.get(ShopSelectionProvider)
  await shops.ensureLoaded()
  const [first, second] = shops.shops
  const earlier = new TipsState(before, first!.id)
  const { change, ofEntry } = typedForm(typedTip(earlier))
  const entry = newTipEntry(before, earlier, ofEntry)
  await entry.ready
  change({ amount: '257', addToPool: false })
  // A 502 leaves open whether the server took the tip, so the entry has to outlive this app.
  await order('fail', { path: '/api/tips', method: 'POST', status: 502 })
  await entry.save()

  const { app, place } = testView(null, platform)
  await signIn({ app, world }, '9000000001')
  await app.get(ShopSelectionProvider).ensureLoaded()
  // Opened for the second shop on purpose: the sheet must still name the first one, whose tip was
  // brought back.
  void showAddTip(new TipsState(app, second!.id))
  const save = await vi.waitUntil(() => place.querySelector<HTMLElement>('[data-testid=tip-save]'))
  await vi.waitFor(() => expect(place.textContent).toContain(first!.name))
  await new Promise((end) => setTimeout(end, 600))
  save.click()
  // The match also checks the length, so a tip entered twice would fail here.
  const mine = () => world.get(Tips).all.filter(({ amount }) => amount === 257)
  await vi.waitFor(() => expect(mine()).toMatchObject([{ shopId: first!.id }]))
  await vi.waitFor(() => expect(place.textContent).toContain(`₹257 added to ${first!.name}`))
})
