/*
 * Takes an amount in rupees, saves it as an expense through SureSaveTrial and lists the expenses
 * of the server. Fields and button share one SureSave, which the trial replaces after a successful
 * save, so both start afresh together. The list is loaded again at the end of that save.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { formatRupees } from '#core/money/rupees.ts'
import { V2Field } from '#kit/controls/Field.tsx'
import { SureButton, SureFields } from '#kit/forms/SureForm.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './Phone.module.css'
import { SureSaveTrial } from './SureSaveTrial.ts'

/** Open it as `gallery.html?phone#SureSave` after signing in to the app. */
export default observer(function SureSavePage() {
  const app = useApp()
  const [trial] = useState(() => new SureSaveTrial(app))
  const expenses = useLoad(() => trial.expenses, [trial])
  // Read during the observer's render, so a replaced saving reaches both parts of the form. amount
  // is undefined for zero, and the button then gets no onSave.
  const { saving, typed, amount } = trial
  return (
    <main className={styles.page} data-look="v2">
      <SureFields of={saving}>
        <V2Field
          label="Expense in rupees"
          value={typed}
          keyboard="decimal"
          testId="sure-amount"
          onChange={trial.type}
        />
      </SureFields>
      <SureButton
        of={saving}
        label="Save"
        testId="sure-save"
        errorTestId="sure-trouble"
        onSave={amount ? trial.save : undefined}
      />
      <LoadView of={expenses} empty="No expenses yet">
        {(all) => (
          <ul data-testid="sure-expenses">
            {all.map(({ id, amount }) => (
              <li key={id}>{formatRupees(amount, { paise: 'whenNeeded' })}</li>
            ))}
          </ul>
        )}
      </LoadView>
    </main>
  )
})
