/*
 * Checks the line of versions on the screen that demands an update.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { JsonFields } from '#core/json/JsonFields.ts'
import { readAppVersionConfig } from '#core/update/AppVersionConfig.ts'
import { testView } from '#kit/testView.tsx'
import { ForceUpdateScreen } from './ForceUpdateScreen.tsx'

// The $ in the second row matters: after the current version nothing may follow, so a required one
// would fail the test.
test.each([
  [{ min_version: '9.0.0' }, /Required: 9\.0\.0/],
  [{ force_update: true }, /2\.2\.83$/],
])('%j names a version only when a newer one is needed', async (fields, versions) => {
  testView(<ForceUpdateScreen isMaintenance={false} config={readAppVersionConfig(new JsonFields(fields))} />)
  await expect.poll(() => page.getByText(/Current/).element().textContent).toMatch(versions)
})
