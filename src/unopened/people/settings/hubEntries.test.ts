/*
 * Checks which general and advanced entries each role gets; the About entries are not compared.
 */
import { expect, test } from 'vitest'
import { hubEntries } from './hubEntries.ts'

/**
 * The general entries without a rule of their own, which even a salesman sees.
 */
const COMMON = 'stockSetup brandShortcuts notifications teamCalls security linkedDevices'
const ALL =
  'shops users expenseHeaders stockSetup brandShortcuts vendors bankAccounts expenses notifications teamCalls security linkedDevices'

// "Admin" loses "users", which compares letter for letter, but keeps "expenses", which goes by
// runsTheShop.
test.each([
  ['salesman', COMMON, 'purchaReport'],
  ['owner', ALL, 'financeMatrix tips purchaReport'],
  ['manager', ALL, 'financeMatrix tips purchaReport physicalAudit theftDetection'],
  ['Admin', ALL.replace(' users', ''), 'financeMatrix tips purchaReport'],
  [
    '',
    'shops stockSetup brandShortcuts vendors notifications teamCalls security linkedDevices',
    'financeMatrix tips purchaReport',
  ],
])('the settings of the role "%s"', (role, general, advanced) => {
  // Joined into one text, so the order counts as well.
  const ids = (entries: readonly { id: string }[]) => entries.map(({ id }) => id).join(' ')
  const shown = hubEntries(role)
  expect([ids(shown.general), ids(shown.advanced)]).toEqual([general, advanced])
})
