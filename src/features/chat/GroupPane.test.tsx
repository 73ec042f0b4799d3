/*
 * Checks in a real browser that a group pane survives being hidden and shown again, with its
 * messages back in place.
 */
import { Activity } from 'react'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { signIn, testApp } from '#core/testApp.ts'
import { salesGroup } from '#data/chat/testShop.ts'
import { testView } from '#kit/testView.tsx'
import GroupPane from './GroupPane.tsx'

test('a group beside the list is there again when its user comes back from another place', async () => {
  const { platform, world } = testApp()
  const { app, redraw } = testView(null, platform)
  await signIn({ app, world }, '9000000003')
  const group = await salesGroup(app)
  const message = page.getByRole('article').first()
  // Hiding an `Activity` cleans up its effects but keeps its state, so the third round meets a
  // component whose work has already been ended once and has to begin anew.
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
