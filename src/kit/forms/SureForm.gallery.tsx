/*
 * Shows what a form says for several ways a save can end, without a server. The picked chip
 * chooses a pair from `answers`: what sending returns, and what looking for the entry returns
 * afterwards. ExpenseState builds a real Entry around that pair, and SureFields and SureButton
 * draw whatever state the entry reaches. The pair is read once, when the form is made, so the key
 * on Expense has to change with the chip to start a fresh form.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import type { App } from '#core/App.ts'
import { makeState } from '#core/makeState.ts'
import { readTypedRupees } from '#core/money/typedAmount.ts'
import { Entry } from '#core/pending/Entry.ts'
import { typedIn } from '#core/pending/typedIn.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { useApp } from '#l10n/useApp.ts'
import { ChoiceChips } from '../controls/ChoiceChips.tsx'
import { ChoiceField } from '../controls/ChoiceField.tsx'
import { V2AmountField } from '../controls/Field.tsx'
import { DayField } from '../dates/DayField.tsx'
import { PageFoot } from '../layout/PageFoot.tsx'
import { SureButton, SureFields } from './SureForm.tsx'

/**
 * `unheard` leaves open whether the entry has arrived. The offline answer below says
 * mayHaveArrived: false, and so counts as plainly not saved.
 */
const [unheard, taken] = [new ApiResponse({ success: false }), new ApiResponse({ success: true, statusCode: 201 })]
/** How the server answers, and what is found of the entry afterwards. */
const answers: Record<string, readonly [answer: ApiResponse, found?: boolean | string]> = {
  'isn’t there': [unheard, false],
  'nobody could look': [unheard],
  'he can tell': [unheard, 'Old Fort: 200 (201)'],
  saved: [taken],
  offline: [new ApiResponse({ success: false, mayHaveArrived: false })],
  refused: [new ApiResponse({ success: false, statusCode: 422, said: 'यह दिन बंद हो चुका है।' })],
}
const names = Object.keys(answers)

/** What an entry says when it is saved, and the server answers like that. */
export default function SureFormGallery() {
  const [answer, choose] = useState(names[0]!)
  return (
    <main style={{ display: 'grid', gap: 16, padding: 16 }} data-look="v2">
      <ChoiceChips items={names.map((value) => ({ value, label: value }))} value={answer} onPick={choose} scroll />
      <Expense key={answer} answer={answers[answer]!} />
    </main>
  )
}

class ExpenseState {
  amount = '250'
  method = 'UPI'
  readonly entry: Entry<{ amount: string }, boolean>

  constructor(app: App, [answer, found]: (typeof answers)[string]) {
    this.entry = new Entry(app, {
      form: 'none',
      typed: typedIn(this, 'amount', 'method'),
      waits: false,
      day: {},
      request: () => ({ amount: this.amount }),
      before: async () => true,
      look: async () => found,
      send: async () => {
        // Keeps the entry at 'saving' for 700 ms, long enough to see the button busy.
        await new Promise((done) => setTimeout(done, 700))
        return answer
      },
    })
    makeState(this, { entry: false })
  }

  /**
   * Fields that aren't given stay as they are: { amount: '300' } leaves the method at 'UPI'.
   */
  change(fields: Partial<Pick<this, 'amount' | 'method'>>) {
    Object.assign(this, fields)
  }
}

const Expense = observer(function Expense({ answer }: { answer: (typeof answers)[string] }) {
  const app = useApp()
  const [form] = useState(() => new ExpenseState(app, answer))
  const { entry, amount, method } = form
  const [wrong, setWrong] = useState('')
  // An amount that can't be read ends here with false, and nothing is sent. `wrong` is set anew on
  // each tap, so a good amount clears the earlier complaint before the entry goes out.
  const save = () => {
    const isAmount = Boolean(readTypedRupees(amount))
    setWrong(isAmount ? '' : 'Enter a valid amount')
    return isAmount && entry.save()
  }
  return (
    <>
      <SureFields of={entry}>
        <V2AmountField isBig label="Amount" value={amount} onChange={(amount) => form.change({ amount })} />
        <DayField label="Date" value={entry.day.day} daysBack={30} onChange={(day) => entry.day.choose(day)} />
        <ChoiceField
          label="Paid by"
          explained="Cash is taken from what you hold."
          items={['Cash', 'UPI'].map((value) => ({ value, label: value }))}
          value={method}
          onPick={(method) => form.change({ method })}
        />
      </SureFields>
      <PageFoot>
        <SureButton of={entry.saving} label="Save" wrong={wrong} onSave={save} />
      </PageFoot>
    </>
  )
})
