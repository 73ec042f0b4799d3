/*
 * Shows buttons that open the expense screens and sheets one by one, for trying them out. The two
 * sheets for a day's figures hand their answer back through `open`, and it is written below the
 * buttons as JSON.
 */
import { useState } from 'react'
import { ExpenseHeaderProvider } from '#data/money/expenses/headings/ExpenseHeaderProvider.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { addExpenseSheet, expensesScreen, upiDetailsSheet } from '#unopened/money/expenses/screens.ts'
import { expenseSheet } from './screens.ts'

/** With a server, `gallery.html?phone#Expenses` after signing in to the app: the older pages, to which nothing leads. */
export default function ExpensesGallery() {
  const app = useApp()
  const [answer, setAnswer] = useState('')
  const addAmounts = async () => {
    const amounts = await open(addExpenseSheet, { headings: app.get(ExpenseHeaderProvider).activeHeaders })
    // The amounts are spread into an array to be written out. Without an answer `JSON.stringify`
    // gives undefined, and the output stays empty.
    setAnswer(JSON.stringify(amounts && [...amounts]))
  }
  const addUpi = async () => {
    const upi = await open(upiDetailsSheet)
    // The total comes last, after the amounts.
    setAnswer(JSON.stringify(upi && [...upi.amounts, upi.total]))
  }
  return (
    <div data-look="v2" style={{ display: 'grid', gap: 12, padding: 12 }}>
      <V2Button label="Expenses" testId="open-expenses" onTap={() => open(expensesScreen)} />
      <V2Button
        label="Write an expense"
        testId="open-expense-sheet"
        onTap={() => open(expenseSheet, { shopId: '', shopName: '' })}
      />
      <V2Button label="A day's expenses" testId="open-day-expenses" onTap={addAmounts} />
      <V2Button label="A day's UPI" testId="open-day-upi" onTap={addUpi} />
      <output data-testid="day-answer">{answer}</output>
    </div>
  )
}
