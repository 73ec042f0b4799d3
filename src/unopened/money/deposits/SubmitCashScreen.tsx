/*
 * Gives the cash form a page of its own, and closes with true once the deposit is sent; the back
 * button closes it through the same `close`.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { Page } from '#classic/kit/layout/Page.tsx'
import { cashTexts } from '#data/money/cash/texts/index.ts'
import { JamaFormState } from '#features/money/deposits/JamaFormState.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { SubmitCashForm } from './SubmitCashForm.tsx'
import type { SubmitCashInput } from './screens.ts'

export default observer(function SubmitCash({ shopId, submission, close }: ScreenProps<SubmitCashInput, true>) {
  const app = useApp()
  const { sendDeposit } = useTexts(cashTexts)
  // Made once per mounted page, so a rerender keeps what was typed. Without a `submission` there
  // is nothing to begin from.
  const [form] = useState(() => new JamaFormState(app, { shopId, form: 'counted', again: submission }))
  return (
    <Page pad="16px" title={sendDeposit} onBack={close}>
      <SubmitCashForm isPage form={form} onSent={() => close(true)} />
    </Page>
  )
})
