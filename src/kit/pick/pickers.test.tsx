/*
 * Opens the pickers in a browser, uses them as a user would and checks what their promises give: a
 * chosen row, the last row for an answer outside the list, or undefined after closing.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { showShopPicker } from '#classic/kit/pick/showShopPicker.tsx'
import { testView } from '#kit/testView.tsx'
import { showV2SuchiSheet } from './showV2SuchiSheet.ts'

test('a list is searched; what isn’t in it can still be answered', async () => {
  testView(null)
  const ask = (items: string[]) =>
    showV2SuchiSheet({
      title: 'State',
      items,
      filter: (all, query) => all.filter((name) => name.includes(query)),
      label: (name) => name,
      keyOf: (name) => name,
      isSelected: (name) => name === 'Goa',
      anya: 'Another',
    })
  const first = ask(['Goa', 'Kerala'])
  await expect.element(page.getByRole('button', { name: 'Goa', pressed: true })).toBeVisible()
  await userEvent.fill(page.getByTestId('v2-suchi-khoj'), 'Ker')
  await userEvent.click(page.getByTestId('v2-suchi-list').getByText('Kerala'))
  expect(await first).toEqual({ anya: false, item: 'Kerala' })

  const second = ask(['Goa'])
  // The first one is still seen while it closes.
  await userEvent.fill(page.getByTestId('v2-suchi-khoj').last(), 'x')
  // 'x' is in no name, so the text for an empty list shows. The last row is drawn outside that
  // list and can still be tapped.
  await expect.element(page.getByTestId('v2-suchi-khaali')).toBeVisible()
  await userEvent.click(page.getByTestId('v2-zila-anya').last())
  expect(await second).toEqual({ anya: true, item: undefined })

  // Closing gives undefined and not an object with `anya: false`, so a caller can tell it from a
  // choice.
  const third = ask([])
  await userEvent.click(page.getByRole('button', { name: 'Close' }).last())
  expect(await third).toBeUndefined()
})

test('the chosen shop can be chosen again; without shops it says so', async () => {
  testView(null)
  const shops = [
    { id: '1', name: 'Main Road', address: '' },
    { id: '2', name: 'Station', address: 'Nashik' },
  ]
  const picked = showShopPicker({ shops, currentId: '2', search: true })
  // 'nash' occurs only in the address 'Nashik', so the search has to look at addresses and ignore
  // capitals.
  await userEvent.fill(page.getByRole('textbox'), 'nash')
  await userEvent.click(page.getByRole('button', { pressed: true }))
  // Tapping the shop that is current already still gives that shop, not undefined.
  expect((await picked)?.id).toBe('2')
  void showShopPicker({ shops: [] })
  await expect.element(page.getByText('No shops available')).toBeVisible()
})
