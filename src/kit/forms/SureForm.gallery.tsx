import { useState } from 'react'
import { readTypedRupees } from '#core/money/typedAmount.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { phoneToday } from '#core/time/businessDay.ts'
import { useApp } from '#l10n/useApp.ts'
import { ChoiceChips } from '../controls/ChoiceChips.tsx'
import { ChoiceField } from '../controls/ChoiceField.tsx'
import { V2AmountField } from '../controls/Field.tsx'
import { DayField } from '../dates/DayField.tsx'
import { PageFoot } from '../layout/PageFoot.tsx'
import { SureButton, SureFields } from './SureForm.tsx'
import { useTyped } from './useTyped.ts'

const answers = {
  saved: new ApiResponse({ success: true, statusCode: 201 }),
  'no answer': new ApiResponse({ success: false }),
  offline: new ApiResponse({ success: false, mayHaveArrived: false }),
  refused: new ApiResponse({ success: false, statusCode: 422, said: 'यह दिन बंद हो चुका है।' }),
  fault: new ApiResponse({ success: false, statusCode: 500, error: 'pq: deadlock detected' }),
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
  const { typed, change, field, work } = useTyped({
    amount: '250',
    day: phoneToday(app.platform.clock.now()),
    method: 'UPI',
  })
  const [wrong, setWrong] = useState('')
  const send = async () => {
    await new Promise((done) => setTimeout(done, 700))
    return answer
  }
  const save = () => {
    const isAmount = Boolean(readTypedRupees(typed.amount))
    setWrong(isAmount ? '' : 'Enter a valid amount')
    return isAmount && saving.save(send, async () => [])
  }
  return (
    <>
      <SureFields of={saving} work={work}>
        <V2AmountField isBig label="Amount" {...field('amount')} />
        <DayField label="Date" value={typed.day} daysBack={30} onChange={(day) => change({ day })} />
        <ChoiceField
          label="Paid by"
          explained="Cash is taken from what you hold."
          items={['Cash', 'UPI'].map((value) => ({ value, label: value }))}
          value={typed.method}
          onPick={(method) => change({ method })}
        />
      </SureFields>
      <PageFoot>
        <SureButton of={saving} label="Save" wrong={wrong} onSave={save} />
      </PageFoot>
    </>
  )
}
