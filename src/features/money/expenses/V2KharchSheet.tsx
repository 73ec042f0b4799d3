import { observer } from 'mobx-react-lite'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { formatPaiseRupees } from '#core/money/amountText.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { cashTexts } from '#data/money/cash/texts/index.ts'
import { dayReportTexts } from '#data/money/day-reports/texts/index.ts'
import { expenseTexts } from '#data/money/expenses/texts/index.ts'
import { ChoiceField } from '#kit/controls/ChoiceField.tsx'
import { V2AmountField, V2Field } from '#kit/controls/Field.tsx'
import { DayNote } from '#kit/dates/DayNote.tsx'
import { SureButton, SureFields } from '#kit/forms/SureForm.tsx'
import { FormError } from '#kit/layout/FormError.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { ShopChoice } from '#kit/pick/ShopChoice.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { snack } from '#kit/stack/snack.ts'
import { useBack } from '#kit/stack/useLayer.ts'
import shared from '#kit/theme/shared.module.css'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { formatDayMonthYear } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './expenses.module.css'
import { KharchState, type Missing } from './KharchState.ts'
import type { ExpenseInput } from './screens.ts'

type Props = ScreenProps<ExpenseInput, number | 'unsure'>

const ExpenseForm = observer(function ExpenseForm({ shopId, shopName, rest, close }: Props) {
  const app = useApp()
  const t = useTexts(expenseTexts)
  const dates = useTexts(dateTexts)
  const { cash } = useTexts(commonTexts)
  const { notYourShop } = useTexts(cashTexts)
  const { amount: amountLabel } = useTexts(dayReportTexts)
  const [form] = useState(() => new KharchState(app, shopId, rest))
  useEffect(() => void form.categories.load(), [form])
  const { saving } = form
  // An expense that was brought back may be of another shop than the one that is chosen now.
  const choosesShop = !shopId || form.shopId !== shopId
  const day = rest && formatDayMonthYear(dates, form.entry.day.day)
  const about = [!choosesShop && shopName, day].filter(Boolean).join(' · ')
  const mayType = Boolean(form.shopId)
  useBack(() => close(saving.state === 'unknown' ? 'unsure' : undefined))
  const save = async () => {
    const amount = await form.save()
    if (!amount) return
    snack(t.written(formatPaiseRupees(amount)), { tone: 'success' })
    // What came back was another one: the rest isn't written yet.
    close(rest && !form.isRest ? 'unsure' : amount)
  }
  const refused = ({ code, statusCode, mayHaveArrived }: ApiResponse) => {
    // The answer to an earlier try: by now something is missing above.
    if (form.missing) return ''
    if (code === 'no_category') return t.headNotCreated
    if (statusCode === 403) return notYourShop
    // Without a status there was no answer: the button's own words then speak of the network.
    return mayHaveArrived || statusCode ? t.notWritten : undefined
  }
  return (
    <div className={shared.stack14} data-look="v2">
      <SheetHead title={t.writeExpense}>{about && <p className={styles.soft}>{about}</p>}</SheetHead>
      {!rest && <DayNote of={form.entry.day} />}
      <SureFields of={form.entry}>
        {choosesShop && (
          <Needed field="shop" missing={form.missing}>
            <ShopChoice
              look="outlined"
              label={t.whichShops}
              shopId={form.shopId}
              testId="v2-kharch-dukan"
              onPick={({ id }) => form.change({ shopId: id })}
            />
          </Needed>
        )}
        <Needed field="amount" missing={form.missing}>
          <V2AmountField
            isBig
            // Another shop is chosen above it first.
            key={String(mayType)}
            autoFocus={mayType}
            label={amountLabel}
            prefix="₹ "
            hint=""
            value={form.amount}
            testId="v2-kharch-rakam"
            onChange={(amount) => form.change({ amount })}
          />
        </Needed>
        <Needed field="head" missing={form.missing}>
          <ChoiceField
            look="outlined"
            label={t.spentOn}
            value={form.headKey}
            items={form.categories.heads.map(({ key, label }) => ({
              value: key,
              label,
              testId: `v2-kharch-mad-${key}`,
            }))}
            onPick={(headKey) => form.change({ headKey })}
          />
        </Needed>
        <ChoiceField
          look="outlined"
          label={t.paidBy}
          value={form.mode}
          items={[
            { value: 'cash', label: cash, testId: 'v2-kharch-cash' },
            { value: 'upi', label: 'UPI', testId: 'v2-kharch-upi' },
          ]}
          onPick={(mode) => form.change({ mode })}
        />
        <V2Field label={t.note} value={form.note} testId="v2-kharch-note" onChange={(note) => form.change({ note })} />
      </SureFields>
      <SureButton
        of={saving}
        // A wrong one can't be taken back here: a 0 too many has to be seen before.
        label={form.rupees ? t.writeAmount(formatPaiseRupees(form.rupees)) : t.writeExpense}
        refused={refused}
        testId="v2-kharch-likho"
        errorTestId="v2-kharch-galti"
        onSave={save}
      />
    </div>
  )
})

export default ExpenseForm

interface NeededProps {
  field: Missing['field']
  missing: Missing | undefined
  children: ReactNode
}

/** A field without which nothing is saved. Below the button, nobody would see which one is meant. */
function Needed({ field, missing, children }: NeededProps) {
  const place = useRef<HTMLDivElement>(null)
  const isIt = missing?.field === field
  // Also when a second try finds the same: the user may have scrolled on.
  useEffect(() => {
    if (missing?.field === field) place.current?.scrollIntoView({ block: 'nearest' })
  }, [missing, field])
  return (
    <div ref={place} className={styles.needed}>
      {children}
      {/* Above the choices, it would move them when it goes, and a second tap would meet another shop. */}
      {isIt && <FormError text={missing.text} testId="v2-kharch-galti" />}
    </div>
  )
}
