/*
 * Asks a colleague for cash: the user picks a person, and a shop where that is needed, then gives
 * an amount and perhaps a reason. All parts of the page share one RequestFormState, which holds
 * the input, the list of people, the error text and the saving. Loading starts when the form
 * opens, and the parts redraw as observers when that state changes. Only a request that was saved
 * closes the page, with true as its answer.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { cashTexts } from '#data/cash/texts/index.ts'
import { dayReportTexts } from '#data/day-reports/texts/index.ts'
import { ShopSelectionProvider } from '#data/shops/ShopSelectionProvider.ts'
import { roleLabel } from '#data/team/roleLabel.ts'
import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { V2Field } from '#kit/controls/Field.tsx'
import { PickLine } from '#kit/controls/PickLine.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { SureButton, SureFields } from '#kit/forms/SureForm.tsx'
import { FormError } from '#kit/layout/FormError.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Page } from '#kit/layout/Page.tsx'
import { V2Header } from '#kit/layout/TopBar.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { snack } from '#kit/stack/snack.ts'
import { V2SessionView } from '#kit/V2SessionView.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { workTexts } from '#l10n/work/texts/index.ts'
import { cashActionErrorText } from './cashActionErrorText.ts'
import type { CashForm } from './doors.ts'
import styles from './handover.module.css'
import { RequestFormState } from './RequestFormState.ts'

type Props = ScreenProps<CashForm, true>

export default function V2NakadMaangForm(props: Props) {
  return (
    <V2SessionView>
      <RequestForm {...props} />
    </V2SessionView>
  )
}

/**
 * Drops what can't belong to an amount as it is typed: "₹500 only" becomes "₹500 ". Whether the
 * rest is a number isn't checked here.
 */
const keepAmount = (text: string) => text.replace(/[^0-9.,₹\s]/g, '')

/**
 * `close` is split off, and what else the screen was given goes to the form state as its input.
 */
const RequestForm = observer(function RequestForm({ close, ...given }: Props) {
  const app = useApp()
  const bhasha = app.get(Bhasha)
  const t = useTexts(cashTexts)
  const { amount } = useTexts(dayReportTexts)
  const { optional } = useTexts(workTexts)
  // Kept for as long as the page is open, so that a redraw doesn't lose the input.
  const [form] = useState(() => new RequestFormState(app, given))
  // Depends on the app and the form alone. Should mustPickShop turn true later on, this wouldn't
  // load the shops.
  useEffect(() => {
    void form.people.load()
    if (form.mustPickShop) void app.get(ShopSelectionProvider).ensureLoaded()
  }, [app, form])
  const { saving, shop } = form
  const send = async () => {
    // Read before the request goes out, so that the message names the person picked at that
    // moment, whatever the form holds after the wait.
    const name = form.personName
    // Any other outcome leaves the page open with its input; form.error or the refusal at the
    // button tells why.
    if ((await form.send()) !== 'saved') return
    snack(t.requestSent(name), { tone: 'success' })
    close(true)
  }
  // The form's own error goes first: as long as there is one, the refusal text is empty and only
  // one message shows. The key makes FormError mount anew when form.tries changes, even if the
  // text is the same. In the amount field, the `amount` inside onChange is the typed text and
  // hides the label of the same name.
  return (
    <Page
      look="v2"
      pad="12px 16px"
      top={<V2Header title={t.askForCash} subtitle={shop ? shop.name : t.selectShopFirst} onBack={() => close()} />}
      bottom={
        <div className={styles.foot}>
          <FormError key={form.tries} text={form.error} testId="v2-saunp-galti" />
          <SureButton
            of={saving}
            label={t.sendRequest}
            refused={(refusal) => (form.error ? '' : cashActionErrorText(bhasha, refusal, true))}
            testId="v2-saunp-bhejo"
            errorTestId="v2-saunp-galti"
            onSave={send}
          />
        </div>
      }
    >
      <SureFields of={saving}>
        {form.mustPickShop && <ShopChoice form={form} />}
        <People form={form} />
        <V2Field
          label={amount}
          hint="₹0"
          keyboard="decimal"
          lines={2}
          filter={keepAmount}
          value={form.amount}
          testId="v2-saunp-rakam"
          onChange={(amount) => form.change({ amount })}
        />
        <V2Field
          label={t.whatFor}
          note={optional}
          lines={4}
          value={form.reason}
          testId="v2-saunp-kaaran"
          onChange={(reason) => form.change({ reason })}
        />
      </SureFields>
    </Page>
  )
})

/**
 * The ring shows only while there are no shops yet, so loading again doesn't put it beside shops
 * already listed. The ids of the chips come from the same list that onPick searches, which is why
 * the lookup can do without a check for undefined. Chips from another source would break that.
 */
const ShopChoice = observer(function ShopChoice({ form }: { form: RequestFormState }) {
  const { shop: label } = useTexts(commonTexts)
  const { shops, isLoading } = useApp().get(ShopSelectionProvider)
  return (
    <div>
      <h2 className={styles.label}>{label}</h2>
      {shops.length === 0 && isLoading && (
        <span data-testid="v2-saunp-dukaan-aa-rahi">
          <Ring size={20} />
        </span>
      )}
      <ChoiceChips
        look="form"
        label={label}
        value={form.shop?.id}
        items={shops.map(({ id, name }) => ({ value: id, label: name, testId: `v2-saunp-dukaan-${id}` }))}
        onPick={(id) => form.pickShop(shops.find((shop) => shop.id === id)!)}
      />
    </div>
  )
})

/**
 * A tap stores only the id of the person, and the line whose id matches is shown as picked. The
 * form keeps the list itself, so the name for the message after sending comes from there, not from
 * this component. When the list is empty, a text says that nobody was found.
 */
const People = observer(function People({ form }: { form: RequestFormState }) {
  const bhasha = useApp().get(Bhasha)
  const t = useTexts(cashTexts)
  return (
    <div className={styles.people}>
      <h2 className={styles.label}>{t.fromWhom}</h2>
      <LoadView of={form.people} empty={<p className={styles.empty}>{t.noMemberFound}</p>}>
        {(people) =>
          people.map(({ id, name, role }) => (
            <PickLine
              key={id}
              group="cash-person"
              isPicked={form.personId === id}
              testId={`v2-saunp-saathi-${id}`}
              title={
                <span className={styles.person}>
                  {name} <span className={styles.role}>{roleLabel(bhasha, role)}</span>
                </span>
              }
              onPick={() => form.change({ personId: id })}
            />
          ))
        }
      </LoadView>
    </div>
  )
})
