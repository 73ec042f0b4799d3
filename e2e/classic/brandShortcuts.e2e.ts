import { expect, road } from '../road.ts'

const PATH = '/api/sales/aliases'

road('a manager teaches the app a short word, corrects it and takes it away', async ({ phone, standIn }) => {
  // Taken off the phone and called alone, so get has to work without its object.
  const { page, get } = phone
  const shortcuts = async (): Promise<string[]> =>
    (await standIn.call('GET /standin/world')).brand_aliases.map(({ text }: { text: string }) => text)
  // Saves without waiting for an outcome, because the callers expect different ones: a refusal, a
  // doubtful answer or a half-done change.
  const edit = async (from: string, to: string) => {
    await get(`shortcut-${from}`).tap()
    await get('shortcut-text').fill(to)
    await get('shortcut-save').tap()
  }
  await phone.signIn('9000000003')
  await phone.open('/gallery.html?phone#BrandShortcuts.older')
  await get('brand-shortcuts').tap()

  await get('shortcuts-add').tap()
  await get('product-picker-search').fill('monsoon')
  await get('product-picker-list').getByRole('button', { name: 'Monsoon Dark' }).first().tap()
  await get('shortcut-text').fill(' MCD ')
  await standIn.call('POST /standin/fail', { path: PATH, method: 'POST', cut: true })
  await get('shortcut-save').tap()
  await expect(page.getByText('Shortcut added')).toBeVisible()
  await expect(get('shortcut-MCD')).toContainText('Monsoon Dark')
  // The spaces around the word are gone in the stored text, and the cut request has not led to a
  // second entry.
  expect((await shortcuts()).filter((text) => text === 'MCD')).toHaveLength(1)
  await get('shortcuts-tenant').tap()
  await expect(get('shortcut-KB')).toBeVisible()
  // The tenant's list is apart from the shop's, so a word added for the shop doesn't show here.
  await expect(get('shortcut-MCD')).toHaveCount(0)
  await get('shortcuts-shop').tap()

  await edit('MCD', 'Old Fort')
  await expect(get('shortcut-error')).toContainText('"Old Fort" is the name of another product')
  await get('shortcut-cancel').tap()
  expect(await shortcuts()).toContain('MCD')

  // Who leaves it in doubt is told to look in the list.
  await standIn.call('POST /standin/fail', { path: PATH, method: 'POST', cut: true })
  // With the reading of the list failing too, the app can't find out whether the cut save went
  // through. It shows an error, yet JNPR turns up in the list afterwards.
  await standIn.call('POST /standin/fail', { path: PATH, method: 'GET', status: 500 })
  await edit('JL', 'JNPR')
  await expect(get('shortcut-error')).toBeVisible()
  await get('shortcut-cancel').tap()
  await expect(get('shortcut-JNPR')).toBeVisible()

  await standIn.call('POST /standin/fail', { path: PATH, method: 'DELETE', status: 403 })
  await edit('MCD', 'MNSN')
  await expect(page.getByText('"MCD" could not be removed')).toBeVisible()
  // Renaming adds the new word before it removes the old one. When the removal is refused, both
  // stay, and no word is lost.
  await expect(get('shortcut-MNSN')).toBeVisible()
  await expect(get('shortcut-MCD')).toBeVisible()

  await phone.offline()
  // A long press leads to the removal, which is confirmed with the same button that saves an edit.
  await phone.hold(get('shortcut-MCD'), get('shortcut-save'))
  await get('shortcut-save').tap()
  await expect(get('shortcut-error')).toContainText('Check your network')
  await phone.offline(false)
  expect(await shortcuts()).toContain('MCD')
  // The question is still open after the failure, so one more tap is enough.
  await get('shortcut-save').tap()
  await expect(get('shortcut-MCD')).toHaveCount(0)
  expect(await shortcuts()).not.toContain('MCD')
})

road('a brand is taken from the catalogue, in a dialog too, and typing drops the link', async ({ phone }) => {
  const { get } = phone
  await phone.signIn('9000000003')
  await phone.open('/gallery.html?phone#NamePicker.older')
  await get('name-picker-dialog').tap()
  await get('name-picker-inside').tap()
  const list = get('name-picker-inside-list')
  await expect(list).toContainText('Popular brands')
  await get('name-picker-inside').fill('coral b')
  await list.getByRole('button', { name: 'Coral Bay' }).first().tap()
  // The half-typed name in small letters is replaced by the full name from the catalogue.
  await expect(get('name-picker-inside')).toHaveValue('Coral Bay')
  await expect(list).toHaveCount(0)
  await expect(get('name-picker-inside-row')).toContainText('From the catalog')
  await get('name-picker-inside').fill('Coral Bay X')
  // One more letter and the text is no longer the chosen brand, so the row stops claiming the
  // catalogue as its source.
  await expect(get('name-picker-inside-row')).toContainText('Custom item')
})
