/*
 * Three buttons, one for each kind of movement, that open the entry screen and show what it
 * answered. A tap loads the account list, takes its first account or the built-in sample, waits
 * for the opened screen to end, and writes the answer into the output element.
 */
import { useState } from 'react'
import { BankAccounts } from '#data/money/banks/BankAccounts.ts'
import type { TenantBankAccount } from '#data/money/banks/TenantBankAccount.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { recordTransactionScreen } from '#unopened/money/banks/screens.ts'

/** Stands there without a server, too. */
const SAMPLE: TenantBankAccount = {
  id: 'sample',
  bankName: 'State Bank of India',
  accountNumber: '00123456784021',
  accountHolderName: 'Sri Balaji Wines',
  ifscCode: 'SBIN0001234',
  branchName: undefined,
  accountType: 'current',
  currentBalance: 0,
  odLimit: 0,
  usedOdAmount: 0,
  availableOd: 0,
  totalAvailableBalance: 0,
  odInterestRate: 0,
  isActive: true,
  isDefault: true,
  notes: undefined,
  createdBy: undefined,
  createdAt: undefined,
  deletedAt: undefined,
}

/** With a server, `gallery.html?phone#Banks` after signing in to the app: the older form, to which nothing leads. */
export default function BanksGallery() {
  const { list } = useApp().get(BankAccounts)
  const [answer, setAnswer] = useState('')
  const record = async (transactionType: string) => {
    await list.load()
    // An empty list and a list without a value both lead to the sample, since `[][0]` and
    // `undefined?.[0]` are undefined.
    const account = list.value?.[0] ?? SAMPLE
    // As text, because React renders neither `true` nor undefined: without String() the output
    // would stay blank for both.
    setAnswer(String(await open(recordTransactionScreen, { account, transactionType })))
  }
  return (
    <div data-look="v2" style={{ display: 'grid', gap: 12, padding: 12 }}>
      {['deposit', 'withdrawal', 'od_repayment'].map((type) => (
        <V2Button key={type} label={`Record: ${type}`} testId={`open-record-${type}`} onTap={() => record(type)} />
      ))}
      <output data-testid="record-answer">{answer}</output>
    </div>
  )
}
