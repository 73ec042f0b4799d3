/*
 * Gives a bill its supplier, either by creating one from what was read or by picking one who is
 * already there. createVendor asks with a form, sends the result to the server and writes the
 * returned id and name into the review; chooseVendor writes the picked one there without such a
 * call. It is also the way out when he says that the supplier is listed, or when he isn't allowed
 * to add any. Each wait may outlast the page, so the state is checked again before it is changed.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { supplierAdding } from '#classic/features/purchases/vendors/screens.ts'
import { DialogFrame } from '#classic/kit/forms/DialogFrame.tsx'
import { pickVendor } from '#classic/kit/pick/pickVendor.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { VendorProvider } from '#data/money/suppliers/VendorProvider.ts'
import { vendorIdOf } from '#data/stock/smart-purchase/applyRequest.ts'
import { type BillVendor, createBillVendor } from '#data/stock/smart-purchase/reviewCalls.ts'
import type { DetectedVendor } from '#data/stock/smart-purchase/SmartPurchaseResult.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { pageStack } from '#kit/stack/PageStack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { PurchaseEntryState } from '../PurchaseEntryState.ts'
import { bookingTexts } from './texts/index.ts'

/** Adds the supplier whom a bill names, or finds him among those who are there. */
export async function createVendor(app: App, state: PurchaseEntryState, detected: DetectedVendor): Promise<void> {
  const typed = await askVendor(detected)
  if (typed === 'listed') return chooseVendor(app, state)
  // The form may have been open for long: by now the page can be gone or the bill locked, and then
  // no supplier is created.
  if (!typed || !state.isShown || state.isLocked) return
  // Meanwhile the bill can't be booked: nobody would be owed anything.
  const answer = await state.whileApplying(() => createBillVendor(app, typed))
  // The supplier may exist on the server by now, but with the page gone neither the review is
  // changed nor a message shown.
  if (!state.isShown) return
  const { data } = answer
  const bhasha = app.get(Bhasha)
  const { configText } = bhasha
  if (!data) {
    SnackbarHelper.showError(failureText(bhasha, answer, configText('purchase.save_failed')))
    // Who may add none can still say that it is one of those who are there.
    return answer.statusCode === 403 ? chooseVendor(app, state) : undefined
  }
  // Takes the id and the name from the answer and not from the form, since the server may have
  // linked a supplier who was already there.
  state.changeReview({ vendorId: data.vendorId, vendorName: data.vendorName })
  // Not waited for: the bill has its supplier already, and the reload only brings the list of
  // suppliers up to date.
  void app.get(VendorProvider).reload()
  SnackbarHelper.showSuccess(configText(data.isNew ? 'purchase.vendor_created' : 'purchase.vendor_linked'))
}

/** One of the firm's suppliers, also in place of another: a purchase that is approved stays owed to whom it names. */
export async function chooseVendor(app: App, state: PurchaseEntryState): Promise<void> {
  // The present supplier goes along as the chosen one, so the bill's supplier can be replaced as
  // well as set for the first time.
  const picked = await pickVendor({ chosenId: vendorIdOf(state), addOne: supplierAdding(app) })
  // Closing the picker without a choice leaves the present supplier in place.
  if (picked && state.isShown && !state.isLocked) {
    state.changeReview({ vendorId: picked.id, vendorName: picked.name })
  }
}

/** listed: he is one of those who are there, and was only read wrong. */
export const askVendor = (detected: DetectedVendor): Promise<BillVendor | 'listed' | undefined> =>
  pageStack.push<BillVendor | 'listed'>({
    as: 'dialog',
    shape: { dismissable: 'back' },
    // The form closes with a filled-in supplier, with 'listed', or with nothing when he cancels,
    // and createVendor tells the three apart.
    content: (close) => <VendorForm detected={detected} onAnswer={close} />,
  })

interface Props {
  detected: DetectedVendor
  onAnswer: (vendor?: BillVendor | 'listed') => void
}

const VendorForm = observer(function VendorForm({ detected, onAnswer }: Props) {
  const { cancel } = useTexts(commonTexts)
  const { chooseListed } = useTexts(bookingTexts)
  const { configText } = useApp().get(Bhasha)
  const { name, gstNumber: gst = '', address = '' } = detected
  // What wasn't read becomes an empty text, so that each field has a string to show. The phone is
  // never taken over from the bill and always starts empty.
  const [vendor, setVendor] = useState<BillVendor>({ name, gst, address, phone: '' })
  const field = (key: keyof BillVendor, label: string) => ({
    label,
    value: vendor[key],
    testId: `vendor-${key}`,
    // Replaces one key and copies the rest. What was read from the bill stays as it is, as the
    // changes are made to the form's own copy.
    onChange: (text: string) => setVendor({ ...vendor, [key]: text }),
  })
  return (
    <DialogFrame title={configText('purchase.create_vendor')}>
      <CustomButton kind="outlined" label={chooseListed} testId="vendor-listed" onTap={() => onAnswer('listed')} />
      <CustomTextField {...field('name', configText('purchase.vendor_name'))} />
      <CustomTextField {...field('gst', 'GST')} />
      <CustomTextField {...field('phone', configText('purchase.vendor_phone'))} />
      <CustomTextField {...field('address', configText('purchase.vendor_address'))} lines={2} />
      <SideBySide>
        <CustomButton kind="outlined" label={cancel} onTap={() => onAnswer()} />
        <CustomButton label={configText('purchase.save')} testId="vendor-save" onTap={() => onAnswer(vendor)} />
      </SideBySide>
    </DialogFrame>
  )
})
