/*
 * Takes the details of a new supplier and saves them. One SureSave is shared by the fields, the
 * button and createVendor, so all three follow the same attempt. A save runs from the check
 * through the request to the answer, and only 'saved' closes the screen with true. Whoever may not
 * add suppliers sees the reason in place of the button.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { may } from '#core/access/permissions.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { AuthProvider } from '#data/account/AuthProvider.ts'
import { buildVendorRequest, validateSupplier } from '#data/suppliers/newSupplier.ts'
import { supplierTexts } from '#data/suppliers/texts/index.ts'
import { VendorProvider } from '#data/suppliers/VendorProvider.ts'
import { V2Field } from '#kit/controls/Field.tsx'
import { SureButton, SureFields } from '#kit/forms/SureForm.tsx'
import { FormError } from '#kit/layout/FormError.tsx'
import { Page } from '#kit/layout/Page.tsx'
import { V2Header } from '#kit/layout/TopBar.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { snack } from '#kit/stack/snack.ts'
import { V2SessionView } from '#kit/V2SessionView.tsx'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { workTexts } from '#l10n/work/texts/index.ts'
import styles from './suppliers.module.css'
import { supplierScreenTexts } from './texts/index.ts'

/**
 * The screen closes with true after a supplier was added, and with nothing when the user goes
 * back.
 */
type Props = ScreenProps<object, true>

/** Adds a supplier. */
export default function V2SupplierJodoScreen(props: Props) {
  return (
    <V2SessionView>
      <AddSupplier {...props} />
    </V2SessionView>
  )
}

/**
 * Its keys are also the names that type() accepts, so a further field starts here.
 */
const EMPTY = { name: '', phone: '', city: '', gst: '' }

const AddSupplier = observer(function AddSupplier({ close }: Props) {
  const app = useApp()
  const t = useTexts(supplierTexts)
  const { enterName } = useTexts(supplierScreenTexts)
  const { added } = useTexts(workTexts)
  const vendors = app.get(VendorProvider)
  // Kept in state so that every render works with the same SureSave; one made anew would know
  // nothing of an attempt under way. It is given the ids of the suppliers known when the form
  // opens, or undefined where there is no fresh list.
  const [saving] = useState(
    () =>
      new SureSave(
        app,
        vendors.list.fresh?.map(({ id }) => id),
      ),
  )
  const [typed, setTyped] = useState(EMPTY)
  const [wrong, setWrong] = useState('')
  // Makes the handler for one field: type('city')('Pune') replaces the city and keeps the name,
  // phone and gst typed so far.
  const type = (field: keyof typeof EMPTY) => (text: string) => setTyped({ ...typed, [field]: text })
  // Without a signed-in user the role is undefined, and may() decides on that.
  const mayAdd = may(app.get(AuthProvider).user?.role, 'addSuppliers')

  const save = async () => {
    const problem = validateSupplier(typed.name, typed.phone)
    // The problem is itself the key, 'name' or 'phone', that picks the message. Without a problem
    // the text becomes '', which clears the message of an earlier try.
    setWrong(problem ? { name: enterName, phone: t.phoneRule }[problem] : '')
    if (problem) return
    const request = buildVendorRequest(typed)
    // Any answer but 'saved' leaves the form open with what was typed; the button has the same
    // SureSave and shows how the attempt went.
    if ((await vendors.createVendor(saving, request)) !== 'saved') return
    // Names the supplier as the request has him, not as he stands in the field.
    snack(added(request.name), { tone: 'success' })
    close(true)
  }

  // The line above the button shows a problem found before sending. A refusal by the server is
  // shown by SureButton, which gets its own words here only if the supplier may have arrived after
  // all.
  const foot = (
    <div className={styles.foot}>
      <FormError text={mayAdd ? wrong : t.cannotAdd} testId="v2-supplier-galti" />
      {mayAdd && (
        <SureButton
          of={saving}
          label={t.addSupplier}
          onSave={save}
          refused={({ mayHaveArrived }) => (mayHaveArrived ? t.supplierNotAdded : undefined)}
          testId="v2-supplier-bhejo"
          errorTestId="v2-supplier-galti"
        />
      )}
    </div>
  )
  // Enter leads from field to field and is "done" at the last one. The GST number is turned to
  // capitals as it is typed, so "27abc" becomes "27ABC" before it reaches the state.
  return (
    <Page top={<V2Header title={t.newSupplier} onBack={() => close()} />} bottom={foot} look="v2" pad="16px">
      <SureFields of={saving}>
        <V2Field
          label={t.firmName}
          value={typed.name}
          enterKey="next"
          autoCapitalize="words"
          testId="v2-supplier-naam"
          onChange={type('name')}
        />
        <V2Field
          label={t.phoneOptional}
          value={typed.phone}
          keyboard="tel"
          enterKey="next"
          testId="v2-supplier-phone"
          onChange={type('phone')}
        />
        <V2Field
          label={t.cityOptional}
          value={typed.city}
          enterKey="next"
          autoCapitalize="words"
          testId="v2-supplier-sheher"
          onChange={type('city')}
        />
        <V2Field
          label={t.gstOptional}
          value={typed.gst}
          filter={(text) => text.toUpperCase()}
          enterKey="done"
          testId="v2-supplier-gst"
          onChange={type('gst')}
        />
      </SureFields>
    </Page>
  )
})
