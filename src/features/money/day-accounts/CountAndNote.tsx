/*
 * Lets the user enter the cash handed over, attach a count of notes and write a remark, all kept
 * in the shared `DayReportState`. To count, the state first has to find the shop's group; then the
 * count screen opens, and its receipt goes back to the state, which decides whether it fits. While
 * a report is being sent, the fieldset is disabled as a whole, so the figures can't be edited on
 * the way.
 */
import { observer } from 'mobx-react-lite'
import { formatPaise } from '#core/money/amountText.ts'
import { cashTexts } from '#data/money/cash/texts/index.ts'
import { LONGEST_NOTE } from '#data/money/day-reports/declProblems.ts'
import { declErrorText } from '#data/money/day-reports/declTexts.ts'
import { dayReportTexts } from '#data/money/day-reports/texts/index.ts'
import { openCashCountForGroup } from '#features/money/cash-count/screens.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { V2Field } from '#kit/controls/Field.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { CalculatorIcon, CloseIcon } from '#kit/icons.ts'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { workTexts } from '#l10n/work/texts/index.ts'
import { AccountsCard } from './AccountsCard.tsx'
import { AmountInput } from './AmountInput.tsx'
import type { DayReportState } from './DayReportState.ts'
import styles from './dayAccounts.module.css'

/** What was handed over, the notes that were counted, and a remark. */
export const CountAndNote = observer(function CountAndNote({ state }: { state: DayReportState }) {
  const app = useApp()
  const bhasha = app.get(Bhasha)
  const t = useTexts(dayReportTexts)
  const cash = useTexts(cashTexts)
  const { optional } = useTexts(workTexts)
  const { sending, fields } = state
  // `countLink` holds rupees while `formatPaise` takes paise, hence the factor below: 1250 rupees
  // go in as 125000. Without a link the card says that counting is optional and offers nothing to
  // remove.
  const { note, countLink } = fields
  // The button has no handler while the group is still loading. A load that failed is tried again
  // here, through `groupToCount`.
  const count = async () => {
    // undefined when there is no group to count for; the state has then put the reason into
    // `sending.error`, and the count screen stays closed.
    const group = await state.groupToCount()
    const receipt = group && (await openCashCountForGroup(app, { group, day: state.day }))
    // `attach` refuses a receipt whose group, shop or day isn't that of the report. The day is
    // compared only now, so a receipt for a day that has been left meanwhile is refused too.
    // Without a receipt nothing is said.
    if (receipt && !state.attach(receipt, group)) snack(cash.countOfOtherShop, { tone: 'error' })
  }
  return (
    <AccountsCard>
      <fieldset className={styles.fields} disabled={sending.busy}>
        <AmountInput label={cash.cashHandedOver} of={state.fields.handedOver} testId="v2-hisaab-handed" />
        <p className={styles.small} data-testid="v2-hisaab-handed-note">
          {t.onlyWritten}
        </p>
        <div className={styles.count}>
          <h3>{cash.cashCounted}</h3>
          <p className={styles.soft} data-testid="v2-hisaab-count-status">
            {countLink ? t.countAttached(formatPaise(countLink.rupees * 100)) : t.countOptional}
          </p>
          {countLink && (
            <Tap
              className={styles.remove}
              aria-label={t.removeCount}
              title={t.removeCount}
              testId="v2-hisaab-count-unlink"
              onTap={state.dropCount}
            >
              <CloseIcon width={22} />
            </Tap>
          )}
          <V2Button
            outlined
            icon={<CalculatorIcon />}
            label={bhasha.configText('count.title')}
            testId="v2-hisaab-count-notes"
            onTap={state.isLookingForGroup ? undefined : count}
          />
        </div>
        <V2Field
          label={t.note}
          note={optional}
          lines={4}
          maxLength={LONGEST_NOTE}
          value={note.text}
          error={note.error && declErrorText(bhasha, note.error)}
          testId="v2-hisaab-note"
          onChange={note.type}
        />
      </fieldset>
    </AccountsCard>
  )
})
