/*
 * Opens a sheet in which a bank account is added to a vendor. What is typed lives in the sheet
 * until the save, which checks the required fields, sends them through VendorProvider and closes
 * the sheet only when the answer is 'saved'. One SureSave links the fields, the button and the
 * request.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import type { Vendor } from '#data/money/suppliers/Vendor.ts'
import { VendorProvider } from '#data/money/suppliers/VendorProvider.ts'
import { CheckRow } from '#kit/controls/CheckRow.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { SureButton, SureFields } from '#kit/forms/SureForm.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { showSheet } from '#kit/stack/showSheet.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './vendors.module.css'

export const addBankAccount = (vendor: Vendor) =>
  showSheet((close) => <AddBankAccount vendor={vendor} close={close} />, { look: 'older' })

/**
 * Each field is at once the key in the typed state and the name in the request. The star is only
 * part of the label: what is required is decided in save, so a change needs both places.
 */
const FIELDS = [
  { field: 'bank_name', label: 'Bank Name *' },
  { field: 'account_number', label: 'Account Number *', keyboard: 'numeric', filter: 'digits' },
  { field: 'account_holder', label: 'Account Holder *' },
  { field: 'branch_code', label: 'Branch Code (Optional)' },
] as const

const AddBankAccount = observer(function AddBankAccount({ vendor, close }: { vendor: Vendor; close: () => void }) {
  const app = useApp()
  // Made once for each opened sheet, by the function given to useState, so every redraw and every
  // further try keeps the same one. It gets the ids of the accounts that the vendor had at the
  // opening.
  const [saving] = useState(
    () =>
      new SureSave(
        app,
        vendor.bankAccounts.map(({ id }) => id),
      ),
  )
  const [typed, type] = useState({ bank_name: '', account_number: '', account_holder: '', branch_code: '' })
  const [isDefault, setDefault] = useState(false)
  const save = async () => {
    // Nothing has been sent yet at this point, and what was typed stays in the sheet.
    if (!typed.bank_name || !typed.account_number || !typed.account_holder) {
      SnackbarHelper.showError('Please fill all required fields')
      return
    }
    // An empty branch code turns into undefined, so it isn't sent as an empty text. It has to
    // follow the spread, which would otherwise put the empty one back.
    const request = { ...typed, branch_code: typed.branch_code || undefined, is_default: isDefault }
    // On any other answer the sheet stays open with its text, and no success is shown.
    if ((await app.get(VendorProvider).addBankAccount(saving, vendor.id, request)) !== 'saved') return
    SnackbarHelper.showSuccess('Bank account added successfully')
    close()
  }
  return (
    <div className={styles.cards}>
      <SheetHead title="Add Bank Account" />
      <SureFields of={saving}>
        {FIELDS.map(({ field, ...shown }) => (
          <CustomTextField
            key={field}
            {...shown}
            value={typed[field]}
            testId={`vendor-bank-${field}`}
            onChange={(text) => type({ ...typed, [field]: text })}
          />
        ))}
        <CheckRow checked={isDefault} onChange={setDefault}>
          Set as Default
        </CheckRow>
      </SureFields>
      <SureButton look="older" of={saving} label="Add Account" onSave={save} testId="vendor-bank-save" />
    </div>
  )
})
