import { expect, road } from '../road.ts'

const PAGE = '/gallery.html?phone#SalePageReview.older'

road('a manager reads what the page says of a sale, and approves it', async ({ phone }) => {
  await phone.signIn('9000000003')
  await phone.page.goto(PAGE)
  const { page } = phone
  // A check that can't be read hides no sale.
  await expect(page.getByText(/pending AI Verified/)).toBeVisible()
  // Goes by the text of the sale first and then to the badge inside it, as other sales carry
  // badges too.
  await page
    .getByText(/pending 3 Critical/)
    .getByTestId('ai-validation-badge')
    .tap()
  await expect(page.getByText('80%')).toBeVisible()
  await expect(page.getByText('+3 more items')).toBeVisible()
  await page.getByText('CRITICAL (4)').tap()
  await expect(page.getByText('₹1,260.50')).toBeVisible()
  // Photos are counted from 0 in the ids, so photo 1 is shown as 2 / 3.
  await phone.get('ai-report-photo-1').tap()
  await expect(page.getByText('Receipt 2 · 2 / 3')).toBeVisible()
  await phone.get('photo-close').tap()
  await phone.get('ai-report-approve').tap()
  await expect(page.getByText('Approved', { exact: true })).toBeVisible()

  await page.locator('[data-testid^=receipt-row-]').first().tap()
  // The popup opens in Hindi. The English heading has to wait for the tap on its switch.
  await expect(page.getByText('आपने लिखा')).toBeVisible()
  await phone.get('ai-popup-en').tap()
  await expect(page.getByText('YOU ENTERED')).toBeVisible()
})

road('a picked bottle is learned once, and a label waits for the network', async ({ phone, standIn }) => {
  await phone.signIn('9000000003')
  await phone.page.goto(PAGE)
  const { page } = phone
  // Counts instead of just looking, so a shortcut stored twice is seen.
  const learned = async () => {
    const { brand_aliases } = await standIn.call('GET /standin/world')
    return brand_aliases.filter(({ text }: { text: string }) => text === 'Mygd Gld 750').length
  }
  const cards = page.locator('[data-testid^=candidate-]')
  // Three clicks within one step of the page's own script: twice the same card, then its
  // neighbour. Separate taps would give the page time to disable the cards in between, and the
  // guard against a second save would go untried.
  await cards.first().evaluate((card: HTMLElement) => {
    for (const one of [card, card, card.nextElementSibling as HTMLElement]) one.click()
  })
  await expect(page.getByText(/Saved '.*' as shortcut for Balaji Wines Main Road/)).toBeVisible()
  await expect(cards.nth(1)).toBeDisabled()
  expect(await learned()).toBe(1)

  await phone.get('rename-label').tap()
  const label = phone.get('rename-shortcut-label')
  await label.fill('B')
  await phone.get('rename-shortcut-save').tap()
  await expect(page.getByText('Label must be at least 2 characters')).toBeVisible()
  // The label is typed and saved without a network. It must stay in the field, so the same text
  // can be sent again with one tap later.
  await phone.offline()
  await label.fill('BK 650')
  await phone.get('rename-shortcut-save').tap()
  await expect(page.getByText('No connection. Not sent — please try again.')).toBeVisible()
  await expect(label).toHaveValue('BK 650')
  await phone.offline(false)
  await phone.get('rename-shortcut-save').tap()
  await expect(page.getByText(/Future Smart Sale matches will use this label.$/).last()).toBeVisible()

  await phone.get('add-missing-item').tap()
  // Spaces around it, capitals and an apostrophe must not keep the product from being found.
  await phone.get('add-item-search').fill(" SHOP'S own ")
  await expect(page.getByText('1 product available')).toBeVisible()
  await page.locator('[data-testid^=add-item-]').filter({ hasText: 'in stock' }).tap()
  await phone.get('add-item-quantity-plus').tap()
  await phone.get('add-item-quantity-plus').tap()
  // The quantity starts at 1, and two taps on plus make it 3.
  await expect(phone.get('add-item-quantity')).toHaveValue('3')
  const before = await phone.get('sale-grand-total').textContent()
  await phone.get('add-item-add').tap()
  await expect(phone.get('sale-grand-total')).not.toHaveText(before!)

  // A fresh page, where the cards can be picked again.
  await page.reload()
  await cards.first().waitFor()
  await phone.offline()
  await cards.nth(1).tap()
  await expect(page.getByText(/couldn't save shortcut/)).toBeVisible()
  // The pick holds for this sale even though its shortcut wasn't saved.
  await expect(cards.nth(1)).toHaveAttribute('aria-pressed', 'true')
})
