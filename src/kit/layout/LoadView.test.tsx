/*
 * Tests `LoadView`, `MoreButton` and `useLoad` together in a real browser, by what the page shows
 * and by which reads were asked for. The reads are made up: a test either answers them by hand or
 * lets them depend on the network or on the number of calls. Clock and connectivity are test
 * doubles passed to `testView`, so a day or a lost network takes no waiting.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { Load } from '#core/async/Load.ts'
import { type LoadedPage, PagedLoad } from '#core/async/PagedLoad.ts'
import { testView } from '#kit/testView.tsx'
import { testClock } from '#platform/clock/testClock.ts'
import { testConnectivity } from '#platform/connectivity/testConnectivity.ts'
import { LoadView, MoreButton } from './LoadView.tsx'
import { useLoad } from './useLoad.ts'

type Read = (firm: string) => Promise<string[] | undefined>

/**
 * `read` is among the dependencies, so a test must pass the same function at each drawing; a new
 * one would count as another load.
 */
function Shops({ firm, read }: { firm: string; read: Read }) {
  const load = useLoad((app) => new Load(app, () => read(firm)), [firm, read])
  return (
    <LoadView of={load} empty={<p>No shops yet</p>} retryTestId="again">
      {(shops) => [...shops.map((name) => <p key={name}>{name}</p>), <Renew key="" onTap={load.load} />]}
    </LoadView>
  )
}

const Renew = ({ onTap }: { onTap: () => unknown }) => (
  <button type="button" onClick={onTap}>
    Renew
  </button>
)

test('what comes, has failed, is there, is old or is empty looks like it, and never stands under another name', async () => {
  const clock = testClock(new Date(2026, 0, 15, 18, 38))
  // The waiting answers in the order of the reads. One read more or less would shift every index
  // below.
  const calls: ((shops?: string[]) => void)[] = []
  const read: Read = () => new Promise((answer) => calls.push(answer))
  const { place, redraw } = testView(<Shops firm="Balaji" read={read} />, { clock })
  const isComing = () => place.querySelector('[aria-busy]') !== null
  await expect.poll(isComing).toBe(true)
  // Answering with nothing is a failure. The poll before it also makes sure that the read has
  // begun and `calls[0]` exists.
  calls[0]!()
  await expect.element(page.getByRole('alert').getByText("Couldn't load")).toBeVisible()
  await page.getByTestId('again').click()
  await expect.poll(isComing).toBe(true)
  calls[1]!(['Main Road'])
  await expect.element(page.getByText('Main Road')).toBeVisible()

  // From 15 January 6:38 PM to the same time on the 16th, so the time of the last success reads
  // "yesterday 6:38 PM". The failed renewal must leave the old shops in place below that line.
  await clock.move(24 * 3_600_000)
  await page.getByRole('button', { name: 'Renew' }).click()
  calls[2]!()
  const line = page.getByText('Not refreshed since yesterday 6:38 PM')
  await expect.element(line).toBeVisible()
  await expect.element(page.getByText('Main Road')).toBeVisible()
  await page.getByTestId('again').click()
  calls[3]!(['Station Road'])
  await expect.element(line).not.toBeInTheDocument()

  // Another firm while a list is shown: until its own answer comes, no text at all may stand
  // there, neither Balaji's shops nor a message about them.
  redraw(<Shops firm="Krishna" read={read} />)
  await expect.poll(isComing).toBe(true)
  expect(place.textContent).toBe('')
  calls[4]!([])
  await expect.element(page.getByText('No shops yet')).toBeVisible()
})

test('what couldn’t be loaded without a network comes by itself with it', async () => {
  const connectivity = testConnectivity()
  connectivity.become('none')
  const read: Read = async (firm) => (connectivity.kind === 'none' ? undefined : [firm])
  testView(<Shops firm="Balaji" read={read} />, { connectivity })
  await expect.element(page.getByRole('alert')).toBeVisible()
  // Nobody taps here: the change of the network alone has to start the second read, which then
  // gives the firm's name.
  connectivity.become('mobile')
  await expect.element(page.getByText('Balaji')).toBeVisible()
})

test('what one reads is not taken away by a load that nobody has asked for', async () => {
  const connectivity = testConnectivity()
  connectivity.become('none')
  const asked: string[] = []
  const ask = (name: string) => async () => void asked.push(name)
  // A plain object in place of a `Load`, with a value whose last refresh failed. Its two functions
  // only note their names, which tells `load` from `renew`.
  const old = { value: ['Main Road'], isLoading: false, hasFailed: true, load: ask('load'), renew: ask('renew') }
  testView(<LoadView of={old}>{(shops) => <p>{shops}</p>}</LoadView>, { connectivity })
  await expect.element(page.getByText('Main Road')).toBeVisible()
  // The page listens a moment after it has been drawn.
  await new Promise((done) => setTimeout(done, 50))
  connectivity.become('mobile')
  // Checked in the same turn, so `renew` must be called at once, and `load` not at all.
  expect(asked).toEqual(['renew'])
})

// The same empty value is drawn twice and only `hasFailed` differs: empty may be called good only
// if the last load succeeded.
test('an old empty list doesn’t say that all is well', async () => {
  const old = { value: [], isLoading: false, hasFailed: true, load: async () => {} }
  const list = (hasFailed: boolean) => (
    <LoadView of={{ ...old, hasFailed }} isEmptyGood empty="All is well">
      {() => null}
    </LoadView>
  )
  const { redraw } = testView(list(false))
  await expect.element(page.getByText('All is well')).toBeVisible()
  redraw(list(true))
  await expect.element(page.getByText("Couldn't load")).toBeVisible()
  await expect.element(page.getByText('All is well')).not.toBeInTheDocument()
})

function Bills({ read }: { read: (place?: number) => Promise<LoadedPage<string> | undefined> }) {
  const bills = useLoad((app) => new PagedLoad(app, read, (name) => name), [read])
  return (
    <>
      <LoadView of={bills}>{(all) => all.map((name) => <p key={name}>{name}</p>)}</LoadView>
      <MoreButton isEager of={bills} label="More" retry="Again" />
    </>
  )
}

test('a list that is too short for the screen goes on by itself, and after a failure only when it is asked', async () => {
  const asked: number[] = []
  const read = async (place = 1) => {
    asked.push(place)
    // The call is counted first, so the third one fails, whatever place it asks for. Place 4 names
    // no next one and ends the list.
    return asked.length === 3 ? undefined : { items: [`Bill ${place}`], next: place < 4 ? place + 1 : undefined }
  }
  testView(<Bills read={read} />)
  await page.getByRole('button', { name: 'Again' }).click()
  await expect.element(page.getByText('Bill 4')).toBeVisible()
  // 1 and 2 come, 3 fails and waits for the tap on "Again"; then 3 is asked once more, and 4
  // follows by itself.
  expect(asked).toEqual([1, 2, 3, 3, 4])
})
