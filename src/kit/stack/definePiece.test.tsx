/*
 * Checks two late arrivals: a piece whose first fetch failed, and a screen whose view is set just
 * after its place was drawn.
 */
import { useLayoutEffect } from 'react'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { testView } from '#kit/testView.tsx'
import { testClock } from '#platform/clock/testClock.ts'
import { testConnectivity } from '#platform/connectivity/testConnectivity.ts'
import { Loaded } from './Door.ts'
import { definePiece } from './definePiece.tsx'
import { LoadedView } from './LoadedView.tsx'

test.each([
  ['the phone says so', (connectivity: ReturnType<typeof testConnectivity>) => connectivity.become('wifi')],
  ['the phone says nothing', (_: unknown, clock: ReturnType<typeof testClock>) => clock.move(60_000)],
])('a piece that couldn’t be had comes when the network is back and %s', async (_name, comesBack) => {
  const [clock, connectivity] = [testClock(), testConnectivity()]
  let tries = 0
  const Piece = definePiece(async () => {
    tries += 1
    if (tries === 1) throw new Error('No network')
    return { default: () => <p>Here</p> }
  })
  testView(<Piece />, { clock, connectivity })
  await expect.poll(() => tries).toBe(1)
  // Poll repeats the whole return of the network, because the piece starts listening only in an
  // effect after its failure has been drawn.
  const isHere = async () => {
    await comesBack(connectivity, clock)
    return page.getByText('Here').elements().length
  }
  await expect.poll(isHere).toBe(1)
})

const Here = () => <p>Here</p>
const early = new Loaded<object>(async () => ({ default: Here }))
const Arrival = () => {
  // A layout effect runs after LoadedView has rendered but before passive effects, so a view set
  // here is missed by anyone who only subscribes later.
  useLayoutEffect(() => {
    early.view = Here
  }, [])
  return null
}

test('a screen is shown though its file, fetched early, comes just after its place was drawn', async () => {
  testView(
    <>
      <LoadedView view={early} props={{}} />
      <Arrival />
    </>,
  )
  await expect.element(page.getByText('Here')).toBeVisible()
})
