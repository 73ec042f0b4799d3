/*
 * Shows the form for an excise licence and checks it on the device. The values live in `useTyped`,
 * and `wrong` is worked out from them at each render. `isChecked` holds the messages back until
 * the button is first pressed; from then on they follow the typing. A press with everything filled
 * in ends in a snackbar that asks for a shop, and the page stays open.
 */
import { observer } from 'mobx-react-lite'
import { type CSSProperties, useState } from 'react'
import styles from '#classic/features/reports/excise/excise.module.css'
import { TYPE_TONES } from '#classic/features/reports/excise/exciseFigures.ts'
import { Panel } from '#classic/features/reports/excise/Panel.tsx'
import { excisePageTexts } from '#classic/features/reports/excise/texts/index.ts'
import { PickField } from '#classic/kit/controls/PickField.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { formatWholeRupees } from '#core/money/rupees.ts'
import { readTypedRupees } from '#core/money/typedAmount.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { addDays } from '#core/time/businessDay.ts'
import type { LicenseType } from '#data/stock/excise/ExciseLicense.ts'
import { exciseTexts } from '#data/stock/excise/texts/index.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { pickDate } from '#kit/dates/pickDate.ts'
import { useTyped } from '#kit/forms/useTyped.ts'
import { CheckCircleIcon, OfficeIcon, TicketIcon } from '#kit/icons.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import shared from '#kit/theme/shared.module.css'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { formatPaperDay } from '#l10n/dates/dayText.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'

/**
 * Gives the order of the choices. Each name also looks up a tone, a licence name and a text ending
 * in `Text`, so a new one needs all three.
 */
const TYPES = ['fl2a', 'fl17', 'cl2', 'composite'] as const

/** The state gives out licenses, and no call takes one from here: the form only says what would be needed. */
export default observer(function AddLicense({ close }: ScreenProps<object>) {
  const t = useTexts(excisePageTexts)
  const older = useTexts(olderTexts)
  const license = useTexts(exciseTexts)
  // The day comes from the server's clock, not from the device, and sets the first dates as well
  // as the limits of the pickers.
  const { today } = useApp().get(ServerClock)
  // The licence starts as valid for 365 days: with 2026-01-05 as today, the expiry is 2027-01-05.
  // The fee is kept as text, like the other typed fields.
  const { typed, field, change } = useTyped(() => ({
    type: 'fl2a' as LicenseType,
    number: '',
    authority: '',
    issued: today,
    expiry: addDays(today, 365),
    fee: '50000',
  }))
  const [isChecked, check] = useState(false)
  // Undefined stands for an empty fee and for an unreadable one; `wrong` tells them apart by
  // looking at the text again.
  const fee = typed.fee.trim() ? readTypedRupees(typed.fee) : undefined
  // Each entry is a message, or false when the field is in order. For the fee, "" gives
  // `feeNeeded`, "abc" gives `wrongNumber` and "50000" gives false.
  const wrong = {
    number: !typed.number.trim() && t.numberNeeded,
    authority: !typed.authority.trim() && t.authorityNeeded,
    fee: !typed.fee.trim() ? t.feeNeeded : fee === undefined && t.wrongNumber,
  }
  // Returns props to spread onto a field. A false from `wrong` becomes undefined, so no error is
  // passed on.
  const errorOf = (name: keyof typeof wrong) => ({ error: (isChecked && wrong[name]) || undefined })
  const pick = async (name: 'issued' | 'expiry') => {
    // An issue date lies between 2020-01-01 and today. An expiry date starts at the chosen issue
    // date and reaches 3650 days beyond today. `as const` keeps the three values a tuple, so they
    // can be taken apart with their own types.
    const [title, min, max] =
      name === 'issued'
        ? ([t.issueDate, '2020-01-01', today] as const)
        : ([t.expiryDate, typed.issued, addDays(today, 3650)] as const)
    const day = await pickDate({ title, min, max, initial: typed[name] })
    // Without a picked day the old date stays.
    if (day) change({ [name]: day })
  }
  const create = () => {
    // This shows the messages at the next render. The check below need not wait for it, as `wrong`
    // is already complete in this render, whether or not its messages are visible.
    check(true)
    if (!Object.values(wrong).some(Boolean)) SnackbarHelper.showError(older.chooseShop, 4000)
  }
  // The annual fee is twelve times the monthly one and follows the typing: 50000 gives 600000.
  // While the fee is empty or unreadable, it is counted as 0.
  return (
    <Page pad="16px 16px 24px" title={t.addNewLicense} onBack={close}>
      <div className={styles.cards}>
        <Panel title={t.licenseType}>
          <div className={shared.stack10}>
            {TYPES.map((type) => (
              <Tap
                key={type}
                className={styles.type}
                style={{ '--tone': TYPE_TONES[type] } as CSSProperties}
                aria-pressed={type === typed.type}
                testId={`license-type-${type}`}
                onTap={() => change({ type })}
              >
                <span>
                  <b>{license[type]}</b>
                  <small>{t[`${type}Text`]}</small>
                </span>
                {type === typed.type && <CheckCircleIcon width={24} />}
              </Tap>
            ))}
          </div>
        </Panel>
        <Panel title={t.licenseDetails}>
          <CustomTextField
            label={t.licenseNumber}
            hint={t.numberHint}
            icon={<TicketIcon />}
            testId="license-number"
            {...errorOf('number')}
            {...field('number')}
          />
          <CustomTextField
            label={t.issuingAuthority}
            hint={t.authorityHint}
            icon={<OfficeIcon />}
            testId="license-authority"
            {...errorOf('authority')}
            {...field('authority')}
          />
        </Panel>
        <Panel title={t.validity}>
          <PickField
            label={t.issueDate}
            hint={t.dateFormat}
            value={formatPaperDay(typed.issued)}
            testId="license-issued"
            onTap={() => pick('issued')}
          />
          <PickField
            label={t.expiryDate}
            hint={t.dateFormat}
            value={formatPaperDay(typed.expiry)}
            testId="license-expiry"
            onTap={() => pick('expiry')}
          />
        </Panel>
        <Panel title={t.financialDetails}>
          <CustomTextField
            label={t.monthlyLicenseFee}
            hint="50000"
            prefix="₹ "
            keyboard="decimal"
            testId="license-fee"
            {...errorOf('fee')}
            {...field('fee')}
          />
          <p className={shared.soft13} data-testid="license-annual">
            {t.annualFeeOf(formatWholeRupees((fee ?? 0) * 12))}
          </p>
        </Panel>
        <CustomButton label={t.createLicense} testId="license-create" onTap={create} />
      </div>
    </Page>
  )
})
