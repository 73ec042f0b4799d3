/*
 * Draws the page on which a user asks a colleague for cash, and closes it with true once the
 * request is saved. A RequestFormState made at the first render holds the typed values, the shop,
 * the person and the save; the fields write to it through change and pickShop, and the observer
 * components redraw from it. The button runs send, whose outcome decides whether the page closes
 * or stays open with what went wrong.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { formatPaiseRupees } from '#core/money/amountText.ts'
import { cashTexts } from '#data/money/cash/texts/index.ts'
import { dayReportTexts } from '#data/money/day-reports/texts/index.ts'
import { FieldGroup } from '#kit/controls/ChoiceField.tsx'
import { V2AmountField, V2Field } from '#kit/controls/Field.tsx'
import { PickLine } from '#kit/controls/PickLine.tsx'
import { SureButton, SureFields } from '#kit/forms/SureForm.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { V2Page } from '#kit/layout/V2Page.tsx'
import { ShopChoice } from '#kit/pick/ShopChoice.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { roleLabel } from '#l10n/roles/roleLabel.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { workTexts } from '#l10n/work/texts/index.ts'
import { cashActionErrorText } from './cashActionErrorText.ts'
import styles from './handover.module.css'
import { RequestFormState } from './RequestFormState.ts'
import type { CashShop } from './screens.ts'
import { handoverTexts } from './texts/index.ts'

type Props = ScreenProps<CashShop, true>

const RequestForm = observer(function RequestForm({ close, ...given }: Props) {
  const app = useApp()
  const bhasha = app.get(Bhasha)
  const t = useTexts(cashTexts)
  const { amount } = useTexts(dayReportTexts)
  const { optional } = useTexts(workTexts)
  const { requestSent } = useTexts(handoverTexts)
  const { shop: shopLabel } = useTexts(commonTexts)
  // The initializer runs once per opened page, so later renders keep the same state. A state made
  // anew on a render would lose what was typed and start a second entry for the same form.
  const [form] = useState(() => new RequestFormState(app, given))
  // The void keeps the promise from being returned, since React takes what an effect returns for
  // its cleanup function.
  useEffect(() => void form.people.load(), [form])
  const { saving, shop } = form
  const send = async () => {
    // Read before the wait: the name is derived from personId and the loaded list, and either may
    // have changed by the time the answer is there.
    const name = form.personName
    // The page stays open on every other outcome: undefined while something is missing, 'refused',
    // or 'unknown' when nobody can tell whether the request arrived.
    if ((await form.send()) !== 'saved') return
    // The team can't be listed: who was asked before a restart has no name now.
    snack(name ? t.requestSent(name) : requestSent, { tone: 'success' })
    close(true)
  }
  // The shop choice is drawn while mustPickShop holds: the page was opened without a shop, and the
  // user doesn't have exactly one. With one shop the state takes that one by itself, and with none
  // or several the subtitle asks for a shop until one is picked.
  return (
    <V2Page
      pad="12px 16px"
      title={t.askForCash}
      subtitle={shop ? shop.name : t.selectShopFirst}
      onBack={close}
      bottom={
        <PageFoot>
          <SureButton
            of={saving}
            // A 0 too many has to be seen before somebody is asked for it.
            label={form.rupees ? t.askForAmount(formatPaiseRupees(form.rupees)) : t.sendRequest}
            wrong={form.error}
            refused={(refusal) => cashActionErrorText(bhasha, refusal, true)}
            testId="v2-saunp-bhejo"
            errorTestId="v2-saunp-galti"
            onSave={send}
          />
        </PageFoot>
      }
    >
      <SureFields of={form.entry}>
        {form.mustPickShop && (
          <ShopChoice label={shopLabel} shopId={shop?.id} testId="v2-saunp-dukaan" onPick={form.pickShop} />
        )}
        <People form={form} />
        <V2AmountField
          label={amount}
          lines={2}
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
    </V2Page>
  )
})

export default RequestForm

/**
 * Picking goes through form.change, which also clears the error of the last try. When a send is
 * refused because the person has left, the state takes him out of form.people and empties
 * personId, so his row goes and no row is picked, without any code for it here.
 */
const People = observer(function People({ form }: { form: RequestFormState }) {
  const bhasha = useApp().get(Bhasha)
  const t = useTexts(cashTexts)
  return (
    <FieldGroup label={t.fromWhom}>
      <LoadView of={form.people} empty={<p className={styles.empty}>{t.noMemberFound}</p>}>
        {(people) =>
          people.map(({ id, name, role, details }) => (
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
              sub={details}
              onPick={() => form.change({ personId: id })}
            />
          ))
        }
      </LoadView>
    </FieldGroup>
  )
})
