/*
 * Checks which settings each role sees, in their exact order, and what the user is told after he
 * tries to send the log.
 */
import { beforeEach, expect, test } from 'vitest'
import { testApp } from '#core/testApp.ts'
import { snacks } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { Shared } from '#platform/share/Share.ts'
import { sendLogs } from './sendLogs.ts'
import { settingsEntries } from './settingsEntries.ts'

const RUNS_THE_SHOP = 'bhasha team bank godam'

// " Admin " has blanks and a capital on purpose: it must count the same as a tidy role. An unknown
// or missing role gets no entry that needs a permission.
test.each([
  ['owner', RUNS_THE_SHOP],
  [' Admin ', RUNS_THE_SHOP],
  ['manager', RUNS_THE_SHOP],
  ['assistant_manager', 'bhasha bank godam nakad'],
  ['executive', 'bhasha godam nakad'],
  ['salesman', 'bhasha nakad'],
  ['saas_admin', 'bhasha'],
  [undefined, 'bhasha'],
])('what a user sees whose role is %s', (role, own) => {
  expect(settingsEntries(role).join(' ')).toBe(`profile notifications ${own} tools desktop log bahar`)
})

// The snacks are shared by the whole module, so a notice from one test would still be there in the
// next.
beforeEach(() => snacks.hide())

// Cancelling is the user's own choice and must stay as silent as success.
test.each([
  ['done', undefined],
  ['cancelled', undefined],
  ['failed', 'The log could not be sent. Try again.'],
] as const)('a log whose sending ends as "%s"', async (end, notice) => {
  const given: Shared[] = []
  const share = async (what: Shared) => {
    given.push(what)
    return end
  }
  const { app } = testApp({ share: { share, download: async () => 'done' } })
  await app.get(Bhasha).change('en')
  await sendLogs(app)
  expect(given[0]?.file?.name).toMatch(/^brevanto-log-\d{4}-\d\d-\d\dT\d{6}\.txt$/)
  expect(snacks.shown?.text).toBe(notice)
})
