/*
 * Takes the name, phone, city and GST number of a new supplier and gives the saved Vendor to
 * whoever opened the form. useTyped holds the text and newSupplierEntry the attempt to save it,
 * whose state the fields and the button follow. A save passes the check of the fields, then the
 * entry, and only then the snack and the closing. Without the right to add suppliers an error
 * stands in place of the button.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { buildVendorRequest, validateSupplier } from '#data/money/suppliers/newSupplier.ts'
import { supplierTexts } from '#data/money/suppliers/texts/index.ts'
import type { Vendor } from '#data/money/suppliers/Vendor.ts'
import { SUPPLIER_IS_THERE, VendorProvider } from '#data/money/suppliers/VendorProvider.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { V2Field } from '#kit/controls/Field.tsx'
import { SureButton, SureFields } from '#kit/forms/SureForm.tsx'
import { useTyped } from '#kit/forms/useTyped.ts'
import { FormError } from '#kit/layout/FormError.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { V2Page } from '#kit/layout/V2Page.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { snack } from '#kit/stack/snack.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { workTexts } from '#l10n/work/texts/index.ts'
import { EMPTY_SUPPLIER, newSupplierEntry } from './newSupplierEntry.ts'
import { supplierScreenTexts } from './texts/index.ts'

type Props = ScreenProps<object, Vendor>

const AddSupplier = observer(function AddSupplier({ close }: Props) {
  const app = useApp()
  const t = useTexts(supplierTexts)
  const { enterName } = useTexts(supplierScreenTexts)
  const { added } = useTexts(workTexts)
  const { typed, field, change, ofEntry } = useTyped(EMPTY_SUPPLIER)
  // Made once per mount and tied to the typed fields through ofEntry, which is why useTyped has to
  // come first.
  const [entry] = useState(() => newSupplierEntry(app, ofEntry))
  const { saving } = entry
  const [wrong, setWrong] = useState('')
  const typePhone = (phone: string) => {
    // After the answer that this supplier is there already, typing in the phone field also marks
    // the entry as another one. Without that refusal false is spread, which adds nothing, so
    // isOther stays as it is.
    change({ phone, ...(saving.refusal?.code === SUPPLIER_IS_THERE && { isOther: true }) })
  }
  const mayAdd = app.get(AuthProvider).may('addSuppliers')

  const save = async () => {
    // While saving is locked the check is skipped, so a complaint about a field can't keep the
    // attempt from being finished. Otherwise the problem is the name of the faulty field.
    const problem = saving.locked ? undefined : validateSupplier(typed.name, typed.phone)
    // Without a problem the empty string wipes the message of an earlier tap.
    setWrong(problem ? { name: enterName, phone: t.phoneRule }[problem] : '')
    if (problem) return
    // Any other outcome leaves the form open with what was typed.
    if ((await entry.save()) !== 'saved') return
    snack(added(typed.name.trim()), { tone: 'success' })
    // The same typed values that were saved are built into a request again to get the Vendor for
    // the caller. The form stays open until that comes, though the snack is already showing.
    close(await app.get(VendorProvider).savedAs(buildVendorRequest(typed)))
  }

  const foot = (
    <PageFoot>
      {mayAdd ? (
        <SureButton
          of={saving}
          label={t.addSupplier}
          onSave={save}
          wrong={wrong}
          refused={({ mayHaveArrived, statusCode, code }) => {
            // The code is asked first, so a supplier who is there gets his own text whatever the
            // status is.
            if (code === SUPPLIER_IS_THERE) return t.supplierIsThere
            // The user has lost the right to add suppliers since he signed in: another try would never help.
            if (statusCode === 403) return t.cannotAdd
            // The supplier is reported as not added only for a request that may have arrived;
            // undefined gives no text from here.
            return mayHaveArrived ? t.supplierNotAdded : undefined
          }}
          testId="v2-supplier-bhejo"
          errorTestId="v2-supplier-galti"
        />
      ) : (
        <FormError text={t.cannotAdd} testId="v2-supplier-galti" />
      )}
    </PageFoot>
  )
  return (
    <V2Page title={t.newSupplier} onBack={close} bottom={foot} pad="16px">
      <SureFields of={entry}>
        <V2Field label={t.firmName} {...field('name')} autoFocus autoCapitalize="words" testId="v2-supplier-naam" />
        <V2Field
          label={t.phoneOptional}
          value={typed.phone}
          onChange={typePhone}
          keyboard="tel"
          testId="v2-supplier-phone"
        />
        <V2Field label={t.cityOptional} {...field('city')} autoCapitalize="words" testId="v2-supplier-sheher" />
        <V2Field
          label={t.gstOptional}
          {...field('gst')}
          filter={(text) => text.toUpperCase()}
          enterKey="done"
          testId="v2-supplier-gst"
        />
      </SureFields>
    </V2Page>
  )
})

export default AddSupplier
