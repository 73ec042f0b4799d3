/*
 * Checks that a second tap in the same place can't approve the next request in a list. The harness
 * keeps the ids in state and drops one as soon as it is approved, so the row below moves up under
 * the finger. The test's own clock then decides when taps count again.
 */
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { SureSave } from '#core/pending/SureSave.ts'
import { testView } from '#kit/testView.tsx'
import { StillRows } from '#kit/touch/StillRows.tsx'
import { useApp } from '#l10n/useApp.ts'
import { testClock } from '#platform/clock/testClock.ts'
import { ApproveOrReject } from './ApproveOrReject.tsx'

function Request({ id, onApprove }: { id: string; onApprove: () => void }) {
  const app = useApp()
  // Made once for each mounted row; a new one at every render would lose the state of the save.
  const [saving] = useState(() => new SureSave(app))
  return <ApproveOrReject of={saving} testId={id} onApprove={onApprove} onReject={() => {}} />
}

function Requests({ onApprove }: { onApprove: (id: string) => void }) {
  const [ids, show] = useState(['first', 'second'])
  const approve = (id: string) => {
    onApprove(id)
    show(ids.filter((one) => one !== id))
  }
  return (
    <StillRows ids={ids}>
      {ids.map((id) => (
        <Request key={id} id={id} onApprove={() => approve(id)} />
      ))}
    </StillRows>
  )
}

test('a second tap doesn’t approve the request that takes the place of the first', async () => {
  const approved = vi.fn()
  const clock = testClock()
  testView(<Requests onApprove={approved} />, { clock })
  const approve = page.getByRole('button', { name: 'Approve' })
  await approve.first().click()
  // Only the button of "second" is left by now, and it takes no tap until the clock has moved on.
  await expect.element(approve).toBeDisabled()
  await clock.move(700)
  await approve.click()
  expect(approved.mock.calls).toEqual([['first'], ['second']])
})
