/*
 * Lets the user record a payment to one supplier. The screen owns one BhugtaanState, which holds
 * the typed values, the attempt kept on the phone and the locks; the page and its Fields observe
 * it and act through likho and change. Until the state has looked for an earlier payment, a
 * waiting line stands in place of the fields. A recorded payment closes the screen with true,
 * while a try without that result leaves it open.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { PAYMENT_METHODS } from '#data/money/suppliers/SupplierPaymentAttempt.ts'
import { supplierTexts } from '#data/money/suppliers/texts/index.ts'
import type { Vendor } from '#data/money/suppliers/Vendor.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { ChoiceField } from '#kit/controls/ChoiceField.tsx'
import { V2AmountField, V2Field } from '#kit/controls/Field.tsx'
import { useDoubt } from '#kit/forms/SureDoubt.tsx'
import { SureFields } from '#kit/forms/SureForm.tsx'
import { FormError } from '#kit/layout/FormError.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { V2Page } from '#kit/layout/V2Page.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { snack } from '#kit/stack/snack.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { workTexts } from '#l10n/work/texts/index.ts'
import { BhugtaanState } from './BhugtaanState.ts'
import styles from './suppliers.module.css'
import { supplierScreenTexts } from './texts/index.ts'
import { useMethodLabel } from './useMethodLabel.ts'

/**
 * The result type is true, given only after a recorded payment; leaving for the history closes
 * without a value. Id and name are all that is asked of the supplier, so the form also opens for
 * one whose full record is gone.
 */
type Props = ScreenProps<{ vendor: Pick<Vendor, 'id' | 'name'> }, true>

export default observer(function V2SupplierBhugtaan({ vendor, close }: Props) {
  const app = useApp()
  const t = useTexts(supplierTexts)
  const { lookingForLast } = useTexts(supplierScreenTexts)
  // The initialiser runs once per mount: a state made in the body would lose the typed text at
  // each render. It also reads vendor.id just once, so another supplier needs a new mount.
  const [state] = useState(() => new BhugtaanState(app, vendor.id))
  // Whatever start() returns goes to React, so it has to be nothing or a cleanup function.
  useEffect(() => state.start(), [state])
  const pay = async () => {
    // Gives the text for the snack, such as "₹77 payment recorded", or undefined if nothing is
    // known to be recorded.
    const recorded = await state.likho()
    if (!recorded) return
    snack(recorded, { tone: 'success' })
    close(true)
  }
  // The phone goes on looking for what may have arrived.
  useDoubt(state.saving, pay)
  const { notice, isLocked, hasLooked, error, attempt } = state
  // While submitting isn't allowed the button stays in place but gets no tap handler. With an
  // attempt on hand its label says that the same payment goes again. The way to the history is
  // shut during a submission.
  return (
    <V2Page
      pad="16px"
      title={t.recordPayment}
      subtitle={vendor.name}
      onBack={close}
      bottom={
        <PageFoot>
          {!isLocked && <FormError text={error} isOpen={attempt !== undefined} testId="v2-supd-galti" />}
          <V2Button
            label={attempt ? t.sendSamePayment : t.recordPayment}
            minHeight={54}
            busy={state.isBusy}
            testId="v2-supd-likho"
            onTap={state.maySubmit ? pay : undefined}
          />
        </PageFoot>
      }
    >
      {notice && (
        <div className={styles.notice} role="status" data-testid="v2-supd-atka">
          {notice}
          <V2Button
            outlined
            label={t.seeHistory}
            testId="v2-supd-itihaas"
            onTap={state.isSubmitting ? undefined : () => close()}
          />
        </div>
      )}
      {!isLocked && hasLooked && <Fields state={state} />}
      {!isLocked && !hasLooked && (
        <p className={styles.looking} role="status" data-testid="v2-supd-dekh">
          {lookingForLast}
        </p>
      )}
    </V2Page>
  )
})

const Fields = observer(function Fields({ state }: { state: BhugtaanState }) {
  const t = useTexts(supplierTexts)
  const screen = useTexts(supplierScreenTexts)
  const { optional } = useTexts(workTexts)
  const methodLabel = useMethodLabel()
  // change is called without its object, so it has to work unbound.
  const { typed, change } = state
  // The disabled fieldset shuts the native inputs and buttons in it together once the payment is
  // fixed. The reference may wrap over two lines on screen but stays one line of text: a typed or
  // pasted line break becomes a space.
  return (
    <SureFields of={state.payment}>
      <fieldset className={styles.form} disabled={state.isFixed}>
        <V2AmountField
          autoFocus
          label={screen.amount}
          value={typed.amount}
          enterKey="done"
          testId="v2-supd-rakam"
          onChange={(amount) => change({ amount })}
        />
        <ChoiceField
          label={screen.paidBy}
          value={typed.method}
          onPick={(method) => change({ method })}
          items={PAYMENT_METHODS.map((value) => ({
            value,
            label: methodLabel(value),
            testId: `v2-supd-tarika-${value}`,
          }))}
        />
        <V2Field
          label={t.referenceNo}
          note={optional}
          value={typed.reference}
          lines={2}
          filter={(text) => text.replace(/\n/g, ' ')}
          testId="v2-supd-ref"
          onChange={(reference) => change({ reference })}
        />
        <V2Field
          label={screen.note}
          note={optional}
          value={typed.note}
          lines={4}
          testId="v2-supd-note"
          onChange={(note) => change({ note })}
        />
      </fieldset>
    </SureFields>
  )
})
