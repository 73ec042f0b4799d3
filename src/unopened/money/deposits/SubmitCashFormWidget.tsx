import { useState } from 'react'
import { JamaFormState } from '#features/money/deposits/JamaFormState.ts'
import { useApp } from '#l10n/useApp.ts'
import { SubmitCashForm } from './SubmitCashForm.tsx'

interface Props {
  readonly shopId: string
  /** It is sent: the sheet closes, and both lists load anew. */
  readonly onSuccess: () => unknown
}

/** The same form inside a sheet. Once a deposit is there, it is empty for the next one. */
export default function SubmitCashFormWidget({ shopId, onSuccess }: Props) {
  const app = useApp()
  const newForm = () => new JamaFormState(app, { shopId, form: 'counted' })
  const [form, setForm] = useState(newForm)
  const end = () => {
    setForm(newForm())
    return onSuccess()
  }
  return <SubmitCashForm isPage={false} form={form} onSent={end} />
}
