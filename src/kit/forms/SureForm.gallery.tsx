import { useState } from 'react'
import { SureSave } from '#core/pending/SureSave.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { useApp } from '#l10n/useApp.ts'
import { ChoiceChips } from '../controls/ChoiceChips.tsx'
import { V2Field } from '../controls/Field.tsx'
import { SureButton, SureFields } from './SureForm.tsx'

const answers = {
  saved: new ApiResponse({ success: true, statusCode: 201 }),
  'no answer': new ApiResponse({ success: false }),
  offline: new ApiResponse({ success: false, mayHaveArrived: false }),
  refused: new ApiResponse({ success: false, statusCode: 422, message: 'यह दिन बंद हो चुका है।' }),
  fault: new ApiResponse({ success: false, statusCode: 500, message: 'pq: deadlock detected' }),
}
type Answer = keyof typeof answers
const names = Object.keys(answers) as Answer[]

/** What an entry says when it is saved, and the server answers like that. It never finds it in the list. */
export default function SureFormGallery() {
  const [answer, choose] = useState<Answer>('no answer')
  return (
    <main style={{ display: 'grid', gap: 16, padding: 16 }} data-look="v2">
      <ChoiceChips items={names.map((value) => ({ value, label: value }))} value={answer} onPick={choose} scroll />
      <Entry key={answer} answer={answers[answer]} />
    </main>
  )
}

function Entry({ answer }: { answer: ApiResponse }) {
  const app = useApp()
  const [saving] = useState(() => new SureSave(app, []))
  const [amount, type] = useState('250')
  const send = async () => {
    await new Promise((done) => setTimeout(done, 700))
    return answer
  }
  return (
    <>
      <SureFields of={saving}>
        <V2Field label="Amount" value={amount} keyboard="decimal" onChange={type} />
      </SureFields>
      <SureButton of={saving} label="Save" onSave={() => saving.save(send, async () => [])} />
    </>
  )
}
