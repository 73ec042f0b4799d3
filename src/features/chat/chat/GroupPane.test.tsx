/*
 * Mounts the pane in a real browser against the test backend and looks at what its user sees: the
 * group after a time out of sight, the note that stands in for messages that can't be loaded, and
 * older messages that arrive late. Failures are ordered by path and end when `world.switches` is
 * cleared.
 */
import { Activity } from 'react'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { signIn, testApp } from '#core/testApp.ts'
import { salesGroup } from '#data/chat/chat/testShop.ts'
import { testView } from '#kit/testView.tsx'
import GroupPane from './GroupPane.tsx'

test('a group beside the list is there again when its user comes back from another place', async () => {
  const { platform, world } = testApp()
  const { app, redraw } = testView(null, platform)
  await signIn({ app, world }, '9000000003')
  const group = await salesGroup(app)
  const message = page.getByRole('article').first()
  // Hiding an Activity runs the cleanups of its effects but keeps its state. The pane's cleanup
  // raises `visit`, so the third step shows a view with a new key instead of the group that has
  // ended.
  for (const mode of ['visible', 'hidden', 'visible'] as const) {
    redraw(
      <Activity mode={mode}>
        <div style={{ height: 700, display: 'flex', flexDirection: 'column' }}>
          <GroupPane group={group} hisaabWala />
        </div>
      </Activity>,
    )
    if (mode === 'visible') await expect.element(message).toBeVisible()
    else await expect.element(message).not.toBeInTheDocument()
  }
})

test('a group whose messages cannot be had says so, and why, until they come', async () => {
  const { platform, world, order } = testApp()
  const { app, redraw } = testView(null, platform)
  await signIn({ app, world }, '9000000003')
  const group = await salesGroup(app)
  const answer = async (status: number) => {
    // An earlier failure on the same path would otherwise stay in force beside the new one.
    world.switches.clear()
    await order('fail', { path: `/api/chat/groups/${group.id}/messages`, status, times: 99 })
  }
  const note = page.getByTestId('v2-chat-missing')

  await answer(500)
  redraw(
    <div style={{ height: 700, display: 'flex', flexDirection: 'column' }}>
      <GroupPane group={group} hisaabWala />
    </div>,
  )
  await expect.element(note.getByText('Could not load the messages.')).toBeVisible()
  await answer(403)
  // The new status shows once the button has asked again; until then the note keeps the words for
  // 500.
  await note.getByRole('button').click()
  await expect.element(note.getByText(/Ask your manager/)).toBeVisible()
  world.switches.clear()
  await note.getByRole('button').click()
  await expect.element(page.getByRole('article').first()).toBeVisible()
  await expect.element(note).not.toBeInTheDocument()
})

test('older messages that were lost on the way come to whoever waits at the top', async () => {
  const { platform, world, order, clock } = testApp()
  const { app, redraw } = testView(null, platform)
  await signIn({ app, world }, '9000000003')
  const group = await salesGroup(app)
  // With `?before` in the path just the older pages fail, so the newest messages still come.
  await order('fail', { path: `/api/chat/groups/${group.id}/messages?before`, times: 99 })
  redraw(
    <div style={{ height: 700, display: 'flex', flexDirection: 'column' }}>
      <GroupPane group={group} hisaabWala={false} />
    </div>,
  )
  await expect.element(page.getByRole('article').first()).toBeVisible()
  const list = page.getByTestId('v2-chat-suchi').element()
  let height = 0
  // Until all rows there are measured.
  await vi.waitFor(
    () => {
      // Starting from 0, the first round can't match. It takes two rounds of equal height, half a
      // second apart, before the list counts as settled.
      const before = height
      list.scrollTop = 0
      height = list.scrollHeight
      expect(height).toBe(before)
    },
    { interval: 500, timeout: 15_000 },
  )
  world.switches.clear()
  await vi.waitFor(async () => {
    // This is the pause after which GroupState has the timeline look again at whether older
    // messages are needed. It is moved within the wait, as the lost answer may set that timer
    // later than the first round.
    await clock.move(5000)
    expect(list.scrollHeight).toBeGreaterThan(height + 1000)
  })
})
