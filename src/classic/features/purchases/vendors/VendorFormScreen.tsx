/*
 * Lets the user add a vendor, or edit the one passed in, and closes itself once the save has
 * succeeded. `VendorFormState` holds what is typed, the errors and the state of saving; the
 * component draws these as an observer and sends each edit back through `change`. Leaving with
 * unsaved changes asks first, whichever way back is taken.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, useState } from 'react'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { Vendor } from '#data/money/suppliers/Vendor.ts'
import { CustomTextField, type FieldProps } from '#kit/controls/Field.tsx'
import { PickField } from '#kit/controls/PickField.tsx'
import { SureButton, SureFields } from '#kit/forms/SureForm.tsx'
import { CallIcon, LocationIcon, MailIcon, OfficeIcon, PersonIcon, ReceiptIcon, WalletIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { Page } from '#kit/layout/Page.tsx'
import { CustomAppBar } from '#kit/layout/TopBar.tsx'
import { choose } from '#kit/stack/choose.tsx'
import { confirm } from '#kit/stack/confirm.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useBack } from '#kit/stack/useLayer.ts'
import { useApp } from '#l10n/useApp.ts'
import { type VendorField, VendorFormState } from './VendorFormState.ts'
import styles from './vendors.module.css'

type Props = ScreenProps<{ vendor?: Vendor }>

/**
 * Whatever a field has besides `field` is spread straight into `CustomTextField`, so these names
 * must match that component's props.
 */
interface FormField extends Pick<FieldProps, 'label' | 'hint' | 'keyboard' | 'lines'> {
  readonly field: VendorField
  readonly icon: ReactNode
}

/**
 * `field` ties a row to its typed value, its error and its test id. Payment terms aren't among
 * them because they are picked from a list, not typed.
 */
const FIELDS: readonly FormField[] = [
  { field: 'name', label: 'Godam Name *', icon: <OfficeIcon /> },
  { field: 'contact_person', label: 'Contact Person', hint: 'Name of contact person', icon: <PersonIcon /> },
  { field: 'phone', label: 'Phone Number *', keyboard: 'tel', icon: <CallIcon /> },
  { field: 'email', label: 'Email', keyboard: 'email', icon: <MailIcon /> },
  { field: 'address', label: 'Address', lines: 3, icon: <LocationIcon /> },
  { field: 'tax_id', label: 'Tax ID / GST Number', hint: 'Enter GST or Tax ID', icon: <ReceiptIcon /> },
  {
    field: 'credit_limit',
    label: 'Credit Limit (₹)',
    hint: 'Enter credit limit amount',
    keyboard: 'decimal',
    icon: <WalletIcon />,
  },
]

/**
 * The value is what the form keeps, the label what the user reads: 30 gives "Net 30" and "Net 30
 * Days".
 */
const TERMS = [
  ...[7, 15, 30, 45, 60, 90].map((days) => ({ value: `Net ${days}`, label: `Net ${days} Days` })),
  { value: 'Cash on Delivery', label: 'Cash on Delivery' },
  { value: 'Advance Payment', label: 'Advance Payment' },
]

const VendorForm = observer(function VendorForm({ vendor, close }: Props) {
  const app = useApp()
  // Made once, when the form opens, so that redrawing doesn't lose what has been typed. A
  // different `vendor` prop later on wouldn't reach this state.
  const [state] = useState(() => new VendorFormState(app, vendor))
  // `change` is called apart from `state`, so it must not depend on being called as its method.
  const { typed, errors, saving, change } = state
  const leave = async () => {
    const question = {
      title: 'Unsaved Changes',
      text: 'You have unsaved changes. Are you sure you want to leave?',
      yes: 'Discard',
      no: 'Cancel',
      danger: true,
    }
    // Without changes the form closes at once and no question is asked. With changes, any answer
    // but yes keeps it open.
    if (!state.hasChanges || (await confirm(question))) close()
  }
  // The back of the stack and the arrow in the top bar share `leave`, so neither gets past the
  // question.
  useBack(leave)
  // Only "saved" goes on to the success message and closes the form. It calls `close` directly and
  // not `leave`, so a finished save never asks about unsaved changes. After any other end the form
  // stays open with what was typed.
  const save = async () => {
    const end = await state.save()
    if (end === 'wrong') SnackbarHelper.showError('Please fix the errors in the form')
    if (end !== 'saved') return
    SnackbarHelper.showSuccess(vendor ? 'Godam updated successfully' : 'Godam created successfully')
    close()
  }
  const pickTerms = async () => {
    // Closing the list without a choice keeps the earlier terms.
    const picked = await choose({ title: 'Payment Terms', options: TERMS, selected: typed.payment_terms })
    if (picked) change('payment_terms', picked)
  }
  // Terms that aren't in `TERMS`, such as "Net 10" on an existing vendor, are shown as they stand
  // and aren't replaced unless the user picks others. The tax ID is put in capitals through its
  // filter: "22abc" becomes "22ABC".
  return (
    <Page look="older" pad="16px" top={<CustomAppBar title={vendor ? 'Edit Vendor' : 'Add Vendor'} onBack={leave} />}>
      <Card pad={16} gap="0 0 16px">
        <h2 className={styles.title}>
          <OfficeIcon aria-hidden="true" /> Godam Information
        </h2>
        <SureFields of={saving}>
          {FIELDS.map(({ field, ...shown }) => (
            <CustomTextField
              key={field}
              {...shown}
              value={typed[field]}
              error={errors[field]}
              filter={field === 'tax_id' ? (text) => text.toUpperCase() : undefined}
              testId={`vendor-form-${field}`}
              onChange={(text) => change(field, text)}
            />
          ))}
          <PickField
            look="older"
            label="Payment Terms"
            hint="Payment Terms"
            value={TERMS.find(({ value }) => value === typed.payment_terms)?.label ?? typed.payment_terms}
            testId="vendor-form-payment_terms"
            onTap={pickTerms}
          />
        </SureFields>
      </Card>
      <SureButton
        look="older"
        of={saving}
        label={vendor ? 'Update Vendor' : 'Create Vendor'}
        onSave={save}
        refused={({ message }) => message || 'Failed to save godam'}
        testId="vendor-form-save"
        errorTestId="vendor-form-error"
      />
    </Page>
  )
})

export default VendorForm
