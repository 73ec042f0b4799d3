/*
 * Shows a sheet that adds a bank account to a vendor. What is typed lives in `useTyped`, while a
 * separate entry object, made once per sheet, does the saving and reads the typed values through
 * `ofEntry`. Saving first checks the needed fields, then waits for the entry, and only a result of
 * 'saved' closes the sheet.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import type { Vendor } from '#data/money/suppliers/Vendor.ts'
import { CheckRow } from '#kit/controls/CheckRow.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { SureFields } from '#kit/forms/SureForm.tsx'
import { useTyped } from '#kit/forms/useTyped.ts'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { newVendorAccountEntry } from './newVendorAccountEntry.ts'
import { vendorTexts } from './texts/index.ts'
import styles from './vendors.module.css'

export const addBankAccount = (vendor: Vendor) => showSheet((close) => <AddBankAccount vendor={vendor} close={close} />)

/**
 * `of` is the key in the typed values and `name` the key of the label text. Whatever else a row
 * holds, such as the keyboard, is spread onto the field as props, so extra keys here must be props
 * it accepts.
 */
const FIELDS = [
  { of: 'bank_name', name: 'bankName' },
  { of: 'account_number', name: 'accountNumber', keyboard: 'numeric', filter: 'digits' },
  { of: 'account_holder', name: 'accountHolder' },
  { of: 'branch_code', name: 'branchCode' },
] as const

/**
 * Its keys must cover each `of` above, plus the checkbox.
 */
const EMPTY = { bank_name: '', account_number: '', account_holder: '', branch_code: '', is_default: false }

const AddBankAccount = observer(function AddBankAccount({ vendor, close }: { vendor: Vendor; close: () => void }) {
  const app = useApp()
  const t = useTexts(vendorTexts)
  const { typed, change, field, ofEntry } = useTyped(EMPTY)
  // The initializer form of `useState` keeps one entry across renders. Built anew each time, it
  // would lose track of a save under way.
  const [entry] = useState(() => newVendorAccountEntry(app, vendor.id, ofEntry))
  const { saving } = entry
  const save = async () => {
    // The branch code may stay empty; the other three texts may not.
    if (!typed.bank_name || !typed.account_number || !typed.account_holder) {
      SnackbarHelper.showError(t.fillRequired)
      return
    }
    // Any other outcome leaves the sheet open with the typed values still in place.
    if ((await entry.save()) !== 'saved') return
    SnackbarHelper.showSuccess(t.accountAdded)
    close()
  }
  return (
    <div className={styles.cards}>
      <SheetHead title={t.addBankAccount} />
      <SureFields of={entry}>
        {FIELDS.map(({ of, name, ...shown }) => (
          <CustomTextField key={of} {...shown} label={t[name]} testId={`vendor-bank-${of}`} {...field(of)} />
        ))}
        <CheckRow checked={typed.is_default} onChange={(is_default) => change({ is_default })}>
          {t.setAsDefault}
        </CheckRow>
      </SureFields>
      <SureButton of={saving} label={t.addAccount} onSave={save} testId="vendor-bank-save" />
    </div>
  )
})
