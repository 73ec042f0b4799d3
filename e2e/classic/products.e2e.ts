import { expect, road } from '../road.ts'

const [MANAGER] = ['9000000003'] as const
const PRODUCTS = '/api/inventory/products'

road('the right bottle is found, however slow the line and whatever was asked before', async ({ phone, standIn }) => {
  const { shops } = await standIn.call('GET /standin/world')
  const { page } = phone
  // Matches buttons only, so a product that is listed but can't be picked has no row here.
  const row = (text: string) => page.getByRole('button').filter({ hasText: text })
  const count = phone.get('products-count')
  const picked = phone.get('products-picked')
  const choose = async (at: number) => {
    await phone.get('products-shop').tap()
    // The last match, because a shop's name can also stand on a button behind the open sheet.
    await page.getByRole('button', { name: shops[at].name }).last().tap()
  }
  await phone.signIn(MANAGER)
  await phone.open('/gallery.html?phone#Products.older')
  await expect(count).toHaveText('87 products')

  await phone.get('products-sheet').tap()
  await expect(phone.get('product-list')).toBeVisible()
  await standIn.call('POST /standin/delay', { path: PRODUCTS, ms: 1500 })
  await phone.get('product-search').fill('fort')
  await page.waitForTimeout(100)
  await phone.get('product-search').fill('gold')
  await expect(row('last rate ₹768')).toContainText('Mayurgarh Gold · 750')
  // 1800 ms is more than the delay of 1500, so the answer for "fort" has had its time and must not
  // push out the list for "gold".
  await page.waitForTimeout(1800)
  await expect(row('Old Fort')).toHaveCount(0)
  await row('last rate ₹768').tap()
  await expect(picked).toHaveText('Mayurgarh Gold 750 750ml')

  await standIn.call('POST /standin/fail', { path: PRODUCTS })
  await phone.get('products-picker').tap()
  await page.getByText('Try again').waitFor()
  await page.getByText('Try again').tap()
  await expect(phone.get('product-list')).toBeVisible()
  await phone.get('product-search').fill('temple bell')
  await expect(phone.get('product-list').getByRole('listitem')).toHaveCount(4)
  await expect(page.getByText('90 · 0 in stock')).toBeVisible()
  // The text is on the screen but in no button: with 0 in stock it can't be picked. A stock of -2,
  // tapped below, can.
  await expect(row('90 · 0 in stock')).toHaveCount(0)
  await phone.get('product-search').fill('juniper')
  await expect(phone.get('product-list').getByRole('button')).toHaveCount(2)
  await row('180 · -2 in stock').tap()
  await expect(picked).toHaveText('Juniper Lane 180ml')

  await phone.get('products-spirits').tap()
  await expect(phone.get('products-list')).not.toContainText('650')
  await phone.get('products-beer').tap()
  await expect(count).toHaveText('8 products')
  await standIn.call('POST /standin/delay', { path: PRODUCTS, ms: 1500 })
  await choose(1)
  await choose(2)
  await expect(count).toHaveText('2400 products')
  await page.waitForTimeout(1800)
  // The same number once more after the wait: the slow answer for the shop chosen first must not
  // replace it.
  await expect(count).toHaveText('2400 products')

  await standIn.call('POST /standin/fail', { path: PRODUCTS })
  await phone.get('products-beer').tap()
  await phone.get('products-loaded').tap()
  await page.getByText('Failed to load products').waitFor()
  await page.getByRole('button', { name: 'Try again' }).tap()
  // Trying again repeats the request with the beer filter still on.
  await expect(phone.get('loaded-product-list')).toContainText('Amber Peacock Beer')
  await page.goBack()
  await choose(0)
  await choose(2)
  // Leaving the shop and coming back gives its full number again, with nothing left over from the
  // beer filter or the failure.
  await expect(count).toHaveText('2400 products')

  await phone.get('products-loaded').tap()
  await expect(page.getByText('2400', { exact: true })).toBeVisible()
  // The space at the end is on purpose, as phone keyboards add one; it must not spoil the search.
  await phone.get('loaded-product-search').fill('night heron rum ')
  await expect(phone.get('loaded-product-list').getByRole('button')).toHaveCount(4)
  await phone.get('loaded-product-list').getByRole('button').first().tap()
  await expect(picked).toContainText('Night Heron Rum')

  await phone.get('products-search').tap()
  await phone.get('product-picker-search').fill('mango bridge beer')
  await expect(phone.get('product-picker-list').getByRole('button')).toHaveCount(4)
})
