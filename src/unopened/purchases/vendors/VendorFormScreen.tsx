/*
 * Draws the form that adds a supplier or changes the one passed in, and leaves the typed values,
 * the checks and the sending to `VendorFormState`. Typing goes into that state through `change`,
 * and the observer redraws from its `typed`, `errors` and `saving`. The page closes itself after a
 * save only on the answer "saved"; with another answer it stays open and shows what the state then
 * holds. The page's own way back and `useBack` share one `leave`, so both ask about unsaved
 * changes.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, useState } from 'react'
import { PickField } from '#classic/kit/controls/PickField.tsx'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { supplierTexts } from '#data/money/suppliers/texts/index.ts'
import type { Vendor } from '#data/money/suppliers/Vendor.ts'
import { SUPPLIER_IS_THERE } from '#data/money/suppliers/VendorProvider.ts'
import { CustomTextField, type FieldProps } from '#kit/controls/Field.tsx'
import { SureFields } from '#kit/forms/SureForm.tsx'
import { CallIcon, LocationIcon, MailIcon, OfficeIcon, PersonIcon, ReceiptIcon, WalletIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { choose } from '#kit/stack/choose.tsx'
import { confirm } from '#kit/stack/confirm.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useBack } from '#kit/stack/useLayer.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { termsLabel, termsOptions } from './paymentTerms.ts'
import { vendorTexts } from './texts/index.ts'
import { type VendorField, VendorFormState } from './VendorFormState.ts'
import styles from './vendors.module.css'

type Props = ScreenProps<{ vendor?: Vendor }>

/**
 * Apart from `field`, everything in here is spread onto `CustomTextField`, so a property added
 * here reaches that control too.
 */
interface FormField extends Pick<FieldProps, 'label' | 'hint' | 'keyboard' | 'lines'> {
  readonly field: VendorField
  readonly icon: ReactNode
}

/**
 * The order here is the order on the page. `field` serves as React key, as index into `typed` and
 * `errors` and as the end of the test id, so it must not occur twice. The payment terms are
 * missing because they are picked from a list, not typed.
 */
const fieldsOf = (t: TextsOf<typeof vendorTexts>): readonly FormField[] => [
  { field: 'name', label: t.godamName, icon: <OfficeIcon /> },
  { field: 'contact_person', label: t.contactPerson, hint: t.contactPersonHint, icon: <PersonIcon /> },
  { field: 'phone', label: t.phoneNumber, keyboard: 'tel', icon: <CallIcon /> },
  { field: 'email', label: t.email, keyboard: 'email', icon: <MailIcon /> },
  { field: 'address', label: t.address, lines: 3, icon: <LocationIcon /> },
  { field: 'tax_id', label: t.gstNumber, hint: t.gstHint, icon: <ReceiptIcon /> },
  {
    field: 'credit_limit',
    label: t.creditLimitRupees,
    hint: t.creditLimitHint,
    keyboard: 'decimal',
    icon: <WalletIcon />,
  },
]

const VendorForm = observer(function VendorForm({ vendor, close }: Props) {
  const app = useApp()
  const t = useTexts(vendorTexts)
  const { discard } = useTexts(olderTexts)
  const { cancel } = useTexts(commonTexts)
  const { supplierIsThere } = useTexts(supplierTexts)
  // Made once per mount: another `vendor` passed in later would change the titles below, but not
  // the state, which keeps the one it began with.
  const [state] = useState(() => new VendorFormState(app, vendor))
  // `change` is called below without its object, so it has to stay bound to the state.
  const { typed, errors, saving, change } = state
  const leave = async () => {
    const question = {
      title: t.unsavedChanges,
      text: t.leaveAnyway,
      yes: discard,
      no: cancel,
      danger: true,
    }
    // With nothing unsaved the question is skipped and the page closes at once. A "no" leaves form
    // and text as they are.
    if (!state.work.isUnsaved || (await confirm(question))) close()
  }
  useBack(leave)
  const save = async () => {
    const end = await state.save()
    if (end === 'wrong') SnackbarHelper.showError(t.fixErrors)
    // An undefined end gets no message here. It also stands for a change that was saved except for
    // a field that could not be emptied, and that field then has its own text in `errors`.
    if (end !== 'saved') return
    SnackbarHelper.showSuccess(vendor ? t.updated : t.created)
    close()
  }
  const pickTerms = async () => {
    const picked = await choose({ title: t.paymentTerms, options: termsOptions(t), selected: typed.payment_terms })
    // Without a pick the old terms stay, also terms that are not on the list: "Net 20" is shown as
    // it was written.
    if (picked) change('payment_terms', picked)
  }
  return (
    <Page pad="16px" title={vendor ? t.editVendor : t.addVendor} onBack={leave}>
      <Card pad={16} gap="0 0 16px">
        <h2 className={styles.title}>
          <OfficeIcon />
          {t.information}
        </h2>
        <SureFields {...(state.entry ? { of: state.entry } : { of: saving, work: state.work })}>
          {fieldsOf(t).map(({ field, ...shown }) => (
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
            label={t.paymentTerms}
            hint={t.paymentTerms}
            value={termsLabel(t, typed.payment_terms)}
            testId="vendor-form-payment_terms"
            onTap={pickTerms}
          />
        </SureFields>
      </Card>
      <SureButton
        of={saving}
        label={vendor ? t.updateVendor : t.createVendor}
        onSave={save}
        failed={t.notSaved}
        refused={({ code }) => (code === SUPPLIER_IS_THERE ? supplierIsThere : undefined)}
        testId="vendor-form-save"
        errorTestId="vendor-form-error"
      />
    </Page>
  )
})

export default VendorForm
