/*
 * Drives the tools screen in a real browser page and checks what a user reads when a tool fails to
 * open, and which rows a search leaves on the list. The first test lends its own failing places to
 * ToolDoors and taps through the error and its retry. The second signs in, draws the screen and
 * reads the found tools back from the test ids of the rows.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { signIn, testApp } from '#core/testApp.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { testView } from '#kit/testView.tsx'
import { testConnectivity } from '#platform/connectivity/testConnectivity.ts'
import { ToolDoors, type ToolPlaces } from './ToolDoors.ts'
import ToolsScreen from './ToolsScreen.tsx'

test('a tool that does not open is blamed on the network only without one, and offered again', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const connectivity = testConnectivity()
  const { app } = testView(<ToolsScreen close={() => {}} />, { connectivity })
  const said = () => page.getByRole('alert').query()?.textContent
  const help = vi
    .fn<ToolPlaces['help']>()
    .mockRejectedValueOnce(new Error('500'))
    .mockRejectedValueOnce(new TypeError())
  // Only help is lent, because no other row is tapped here; the cast stands in for the other
  // places.
  app.get(ToolDoors).lend(async () => ({ help }) as unknown as ToolPlaces)
  await page.getByTestId('tool-help').click()
  await expect.poll(said).toContain("Couldn't load")
  // The network goes before the retry, so the second failure takes the offline branch although
  // both come from the same row.
  connectivity.become('none')
  await page.getByRole('button', { name: 'Try again' }).click()
  await expect.poll(said).toContain('No internet connection')
})

test('tools are found by what people call them, also what lies elsewhere and is open to them', async () => {
  const { platform, world } = testApp()
  const { app, redraw } = testView(null, platform)
  await signIn({ app, world }, '9000000001')
  await app.get(AuthProvider).restoreSession()
  redraw(<ToolsScreen close={() => {}} />)
  const found = async (search: string) => {
    await page.getByTestId('tools-search').fill(search)
    // The hyphen in the pattern keeps out tools and tools-search; slice(5) then cuts "tool-", so
    // "tool-bill" becomes "bill".
    return page
      .getByTestId(/^tool-/)
      .elements()
      .map((row) => row.dataset.testid!.slice(5))
  }
  // The searches share one field, so each is awaited before the next begins.
  expect({
    broken: await found('broken'),
    delivery: await found('delivery'),
    deposit: await found('bank deposit'),
    nothing: await found('zzz'),
  }).toEqual({ broken: ['products'], delivery: ['bill', 'received', 'bought'], deposit: ['accounts'], nothing: [] })
  await signIn({ app, world }, '9000000005')
  await app.get(AuthProvider).restoreSession()
  expect(await found('bank deposit')).toEqual([])
})
