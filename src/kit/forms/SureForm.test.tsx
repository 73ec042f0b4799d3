import { useState } from 'react'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { SENT_ELSEWHERE, SureSave } from '#core/pending/SureSave.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { testView } from '#kit/testView.tsx'
import { useApp } from '#l10n/useApp.ts'
import { V2Field } from '../controls/Field.tsx'
import { pageStack } from '../stack/PageStack.ts'
import { SureButton, SureFields } from './SureForm.tsx'

const noAnswer = async () => new ApiResponse({ success: false })

function Expense() {
  const app = useApp()
  const [saving] = useState(() => new SureSave(app, []))
  return (
    <>
      <SureFields of={saving}>
        <V2Field label="Amount" value="250" />
      </SureFields>
      <SureButton of={saving} label="Save" onSave={() => saving.save(noAnswer, async () => [])} />
    </>
  )
}

test('what may have arrived is locked, and whoever leaves it is told', async () => {
  const { redraw } = testView(<Expense />)
  await page.getByRole('button', { name: 'Save' }).click()
  await expect.element(page.getByRole('alert')).toBeVisible()
  await expect.element(page.getByRole('textbox')).toBeDisabled()
  await expect.element(page.getByRole('button', { name: 'Check again' })).toBeEnabled()
  redraw(null)
  await expect.element(page.getByText(/Look in the list before you enter it again/)).toBeVisible()
})

function SentElsewhere() {
  const app = useApp()
  const [saving] = useState(() => new SureSave(app, []))
  const save = () =>
    saving.save(
      async () => ApiResponse.notSent(SENT_ELSEWHERE),
      async () => [],
    )
  return <SureButton of={saving} label="Save" refused={() => 'It has failed'} onSave={save} />
}

test('what another window has sent is called no failure, whatever the form says of one', async () => {
  testView(<SentElsewhere />)
  await page.getByRole('button', { name: 'Save' }).click()
  await expect.element(page.getByText(/An entry was already sent/)).toBeVisible()
})

function Saved() {
  const app = useApp()
  const [saving] = useState(() => new SureSave(app, []))
  const save = () =>
    saving.save(
      async () => new ApiResponse({ success: true, statusCode: 200 }),
      async () => [],
    )
  return (
    <>
      <input aria-label="Amount" />
      <SureButton of={saving} label="Save" onSave={save} />
    </>
  )
}

test('what was saved is no longer lost with a page that stays open', async () => {
  testView(null)
  const entry = pageStack.add({ as: 'page', content: () => <Saved /> })
  await page.getByLabelText('Amount').fill('250')
  expect(entry.isUnsaved).toBe(true)
  await page.getByRole('button', { name: 'Save' }).click()
  await expect.poll(() => entry.isUnsaved).toBe(false)
  pageStack.close(entry)
})
