import { useState } from 'react'
import { useApp } from '#l10n/useApp.ts'
import { JamaFormState } from '../JamaFormState.ts'
import { SubmitCashForm } from './SubmitCashForm.tsx'
import type { DepositFormProps } from './slots.ts'

/** The same form inside a sheet. Once a deposit is there, it is empty for the next one. */
export default function SubmitCashFormWidget({ shopId, onSuccess }: DepositFormProps) {
  const app = useApp()
  const newForm = () => new JamaFormState(app, { shopId, form: 'counted' })
  const [form, setForm] = useState(newForm)
  const end = () => {
    setForm(newForm())
    return onSuccess()
  }
  return <SubmitCashForm isPage={false} form={form} onSent={end} />
}
