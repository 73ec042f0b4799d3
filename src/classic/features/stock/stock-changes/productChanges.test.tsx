/*
 * Walks through the approval of waiting price and bottle requests while the records beneath them
 * change. The tests sign in, take a request from the backend's own records, draw an approval
 * screen and click through it. They change those records directly, before or after the draw: the
 * moment decides whether the screen opens with the newer figure or meets it on approval. Where a
 * figure is at stake, the result is read from the backend too.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { People } from '#backend/people/People.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { ProductChanges } from '#backend/stock/ProductChanges.ts'
import { Shelves } from '#backend/stock/Shelves.ts'
import { StockUpdates } from '#backend/stock/StockUpdates.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { testView } from '#kit/testView.tsx'
import ProductChangeApprovalScreen from './ProductChangeApprovalScreen.tsx'
import StockUpdateApprovalsScreen from './StockUpdateApprovalsScreen.tsx'

async function owner() {
  const { platform, world } = testApp()
  const { app, redraw } = testView(null, platform)
  await signIn({ app, world }, '9000000001')
  return { world, redraw, me: world.get(People).known('9000000001') }
}

/**
 * Gives back a function, so that `expect.poll` can read the element anew until the text fits.
 */
const textOf = (testId: string) => () => page.getByTestId(testId).element().textContent

test('after the last one of the list come those for which it had no room', async () => {
  const { world, redraw } = await owner()
  const { requests } = world.get(ProductChanges)
  const [left, listed] = requests
  // Rejected while the screen is drawn, it is missing from the first list. It becomes pending
  // again once the other one is visible, so that approving that one has to bring it in.
  left!.status = 'rejected'
  redraw(<ProductChangeApprovalScreen close={() => {}} />)
  await expect.element(page.getByTestId(`product-change-${listed!.id}`)).toBeVisible()
  left!.status = 'pending'
  await userEvent.click(page.getByTestId(`product-change-${listed!.id}-approve`))
  await expect.element(page.getByTestId(`product-change-${left!.id}`)).toBeVisible()
})

test('an old request undoes no newer price unless somebody means it', async () => {
  const { world, redraw, me } = await owner()
  const changes = world.get(ProductChanges)
  const { id, product_id, current_mrp = 0, proposed_mrp } = changes.requests[0]!
  const mrp = () => changes.find(me, product_id).mrp
  // Set before the draw: with a `current_mrp` of 100 the price is now 125.25, and the request
  // still remembers 100.
  changes.put(me, product_id, { mrp: current_mrp + 25.25 })
  redraw(<ProductChangeApprovalScreen close={() => {}} />)
  const shown = `MRP ₹${current_mrp + 25.25}₹${proposed_mrp}When this was asked for, it was ₹${current_mrp}.`
  await expect.poll(textOf(`product-change-${id}`)).toContain(shown)
  await userEvent.click(page.getByTestId(`product-change-${id}-approve`))
  await userEvent.click(page.getByTestId('change-leave'))
  // The price is read once the question is gone, so the answer has been taken by then.
  // `change-leave` makes `askAboutChange` answer false.
  await expect.element(page.getByTestId('change-leave')).not.toBeInTheDocument()
  expect(mrp()).toBe(current_mrp + 25.25)
  await userEvent.click(page.getByTestId(`product-change-${id}-approve`))
  await userEvent.click(page.getByTestId('change-approve'))
  await expect.poll(mrp).toBe(proposed_mrp)
})

test('bottles that were sold while a correction waited don’t come back unasked', async () => {
  const { world, redraw } = await owner()
  const shopId = world.get(Shops).all[0]!.id
  const [shelves, updates] = [world.get(Shelves), world.get(StockUpdates)]
  const request = updates.of(world.get(People).known('9000000001'), shopId, 'pending')[0]!
  const { id, productId, current, requested } = request
  const bottles = () => shelves.of(shopId).find(({ product }) => product.id === productId)?.bottles
  redraw(<StockUpdateApprovalsScreen close={() => {}} />)
  // The plus sign is fixed, so this needs a request that asks for more bottles than there are.
  const shown = `Current${current}Requested${requested}Change+${requested - current}`
  await expect.poll(textOf(`stock-update-${id}`)).toContain(shown)
  // The page was opened before.
  shelves.move(shopId, productId, -5)
  await userEvent.click(page.getByTestId(`stock-update-${id}-approve`))
  await expect.element(page.getByText(new RegExp(`Now it has ${current - 5}\\.`))).toBeVisible()
  await userEvent.click(page.getByTestId('change-leave'))
  await expect.element(page.getByTestId('change-leave')).not.toBeInTheDocument()
  expect(bottles()).toBe(current - 5)
  // With 20 bottles and 24 requested, the sale leaves 15, and the change grows from +4 to +9.
  const since = `Current${current - 5}Requested${requested}Change+${requested - current + 5}When this was asked for, ${current}`
  await expect.poll(textOf(`stock-update-${id}`)).toContain(since)
  await userEvent.click(page.getByTestId(`stock-update-${id}-approve`))
  await userEvent.click(page.getByTestId('change-approve'))
  // Approval sets the requested total and doesn't add the old difference: 24 in that example, not
  // 19.
  await expect.poll(bottles).toBe(requested)
})
