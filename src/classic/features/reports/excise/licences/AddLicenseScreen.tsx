import { observer } from 'mobx-react-lite'
import { type CSSProperties, useState } from 'react'
import { LICENSE_TYPES, type LicenseType } from '#classic/data/reports/excise/ExciseLicense.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { readTypedRupees } from '#core/money/typedAmount.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { addDays, phoneToday } from '#core/time/businessDay.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { PickField } from '#kit/controls/PickField.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { pickDate } from '#kit/dates/pickDate.ts'
import { useTyped } from '#kit/forms/useTyped.ts'
import { CheckCircleIcon, OfficeIcon, TicketIcon } from '#kit/icons.ts'
import { Page } from '#kit/layout/Page.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useApp } from '#l10n/useApp.ts'
import { ExciseBar } from '../ExciseBar.tsx'
import styles from '../excise.module.css'
import { decimalText, shortDate, TYPE_TONES } from '../exciseFigures.ts'
import { Panel } from '../Panel.tsx'

const TYPES: readonly (readonly [type: LicenseType, text: string])[] = [
  ['fl2a', 'IMFL + Beer + Wine (no country liquor)'],
  ['fl17', 'Country Liquor + Beer'],
  ['cl2', 'Godown license (wholesale depot)'],
  ['composite', 'All categories (CL + IMFL + Beer + Wine)'],
]

/** The state gives out licenses, and no call takes one from here: the form only says what would be needed. */
export default observer(function AddLicense({ close }: ScreenProps<object>) {
  const clock = useApp().get(ServerClock)
  const today = phoneToday(clock.now())
  const { typed, field, change } = useTyped(() => ({
    type: 'fl2a' as LicenseType,
    number: '',
    authority: '',
    issued: today,
    expiry: addDays(today, 365),
    fee: '50000',
  }))
  const [isChecked, check] = useState(false)
  const fee = typed.fee.trim() ? readTypedRupees(typed.fee) : undefined
  const wrong = {
    number: !typed.number.trim() && 'Please enter license number',
    authority: !typed.authority.trim() && 'Please enter issuing authority',
    fee: !typed.fee.trim() ? 'Please enter monthly fee' : fee === undefined && 'Please enter a valid number',
  }
  const errorOf = (name: keyof typeof wrong) => ({ error: (isChecked && wrong[name]) || undefined })
  const pick = async (name: 'issued' | 'expiry') => {
    const [title, min, max] =
      name === 'issued'
        ? (['Issue Date', '2020-01-01', today] as const)
        : (['Expiry Date', typed.issued, addDays(today, 3650)] as const)
    const day = await pickDate({ title, min, max, initial: typed[name] })
    if (day) change({ [name]: day })
  }
  const create = () => {
    check(true)
    if (!Object.values(wrong).some(Boolean)) SnackbarHelper.showError('Please select a shop', 4000)
  }
  return (
    <Page look="older" pad="16px 16px 24px" top={<ExciseBar title="Add New License" close={close} />}>
      <div className={styles.cards}>
        <Panel title="License Type">
          <div className={styles.types}>
            {TYPES.map(([type, text]) => (
              <Tap
                key={type}
                className={styles.type}
                style={{ '--tone': TYPE_TONES[type] } as CSSProperties}
                aria-pressed={type === typed.type}
                testId={`license-type-${type}`}
                onTap={() => change({ type })}
              >
                <span>
                  <b>{LICENSE_TYPES[type].label}</b>
                  <small>{text}</small>
                </span>
                {type === typed.type && <CheckCircleIcon width={24} height={24} aria-hidden="true" />}
              </Tap>
            ))}
          </div>
        </Panel>
        <Panel title="License Details">
          <CustomTextField
            label="License Number"
            hint="e.g., FL2A/2025/001"
            icon={<TicketIcon />}
            testId="license-number"
            {...errorOf('number')}
            {...field('number')}
          />
          <CustomTextField
            label="Issuing Authority"
            hint="e.g., UP Excise Department"
            icon={<OfficeIcon />}
            testId="license-authority"
            {...errorOf('authority')}
            {...field('authority')}
          />
        </Panel>
        <Panel title="Validity Period">
          <PickField
            look="older"
            label="Issue Date"
            hint="DD/MM/YYYY"
            value={shortDate(typed.issued)}
            testId="license-issued"
            onTap={() => pick('issued')}
          />
          <PickField
            look="older"
            label="Expiry Date"
            hint="DD/MM/YYYY"
            value={shortDate(typed.expiry)}
            testId="license-expiry"
            onTap={() => pick('expiry')}
          />
        </Panel>
        <Panel title="Financial Details">
          <CustomTextField
            label="Monthly License Fee"
            hint="50000"
            prefix="₹ "
            keyboard="decimal"
            testId="license-fee"
            {...errorOf('fee')}
            {...field('fee')}
          />
          <p className={styles.soft} data-testid="license-annual">
            Annual Fee: ₹{decimalText((fee ?? 0) * 12)}
          </p>
        </Panel>
        <CustomButton label="Create License" testId="license-create" onTap={create} />
      </div>
    </Page>
  )
})
