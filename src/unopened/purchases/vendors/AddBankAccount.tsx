import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import type { Vendor } from '#data/money/suppliers/Vendor.ts'
import { VendorProvider } from '#data/money/suppliers/VendorProvider.ts'
import { CheckRow } from '#kit/controls/CheckRow.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { SureFields } from '#kit/forms/SureForm.tsx'
import { useWork } from '#kit/forms/useWork.ts'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { useWhileOpen } from '#kit/stack/useLayer.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { vendorTexts } from './texts/index.ts'
import styles from './vendors.module.css'

export const addBankAccount = (vendor: Vendor) => showSheet((close) => <AddBankAccount vendor={vendor} close={close} />)

const FIELDS = [
  { field: 'bank_name', name: 'bankName' },
  { field: 'account_number', name: 'accountNumber', keyboard: 'numeric', filter: 'digits' },
  { field: 'account_holder', name: 'accountHolder' },
  { field: 'branch_code', name: 'branchCode' },
] as const

const AddBankAccount = observer(function AddBankAccount({ vendor, close }: { vendor: Vendor; close: () => void }) {
  const app = useApp()
  const t = useTexts(vendorTexts)
  const vendors = app.get(VendorProvider)
  const [sure] = useState(() => vendors.newBankAccount(vendor))
  const { saving } = sure
  const [typed, type] = useState({ bank_name: '', account_number: '', account_holder: '', branch_code: '' })
  const [isDefault, setDefault] = useState(false)
  const work = useWork(() => ({ ...typed, isDefault }))
  useWhileOpen(() => {
    void sure.bringBack().then((sent) => {
      if (!sent) return
      const { branch_code = '', is_default, ...others } = sent
      type({ ...others, branch_code })
      setDefault(is_default)
    })
  })
  const save = async () => {
    if (!typed.bank_name || !typed.account_number || !typed.account_holder) {
      SnackbarHelper.showError(t.fillRequired)
      return
    }
    const request = { ...typed, branch_code: typed.branch_code || undefined, is_default: isDefault }
    if ((await vendors.addBankAccount(sure, vendor.id, request)) !== 'saved') return
    SnackbarHelper.showSuccess(t.accountAdded)
    close()
  }
  return (
    <div className={styles.cards}>
      <SheetHead title={t.addBankAccount} />
      <SureFields of={saving} work={work}>
        {FIELDS.map(({ field, name, ...shown }) => (
          <CustomTextField
            key={field}
            {...shown}
            label={t[name]}
            value={typed[field]}
            testId={`vendor-bank-${field}`}
            onChange={(text) => type({ ...typed, [field]: text })}
          />
        ))}
        <CheckRow checked={isDefault} onChange={setDefault}>
          {t.setAsDefault}
        </CheckRow>
      </SureFields>
      <SureButton of={saving} label={t.addAccount} onSave={save} testId="vendor-bank-save" />
    </div>
  )
})
