/*
 * Creates a bank account or edits the one handed in. useTyped holds what is typed, starting from
 * olderFrom(account). A new account goes out through an Entry, which builds its request from that;
 * a change goes through a SureSave and updateAccount. Both ways end in `saving`, which the button
 * follows, so the rest of the form hardly needs to tell them apart. save checks the fields first,
 * and only the end 'saved' closes the screen.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, useState } from 'react'
import { PickField } from '#classic/kit/controls/PickField.tsx'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { Entry } from '#core/pending/Entry.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { BankAccounts } from '#data/money/banks/BankAccounts.ts'
import type { TenantBankAccount } from '#data/money/banks/TenantBankAccount.ts'
import { bankTexts } from '#data/money/banks/texts/index.ts'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { SwitchRow } from '#kit/controls/SwitchRow.tsx'
import { SureFields } from '#kit/forms/SureForm.tsx'
import { useTyped } from '#kit/forms/useTyped.ts'
import {
  BankIcon,
  CardIcon,
  CheckCircleIcon,
  LabelIcon,
  LocationIcon,
  NotesIcon,
  NumbersIcon,
  PersonIcon,
  RupeeIcon,
  SettingsIcon,
  StarIcon,
  TrendIcon,
  WalletIcon,
} from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { choose } from '#kit/stack/choose.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import shared from '#kit/theme/shared.module.css'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { ACCOUNT_TYPES, newOlderAccount, olderChange, olderFrom, olderProblems, showsOverdraft } from './accountForm.ts'
import styles from './banks.module.css'

/**
 * Whether there is an account decides nearly everything below: the way of saving, the fields on
 * offer and the words.
 */
type Props = ScreenProps<{ account?: TenantBankAccount }>

export default observer(function BankAccountForm({ account, close }: Props) {
  const app = useApp()
  const { numberIsFixed } = useTexts(bankTexts)
  const accounts = app.get(BankAccounts)
  const { typed, get, change, field, work, ofEntry } = useTyped(() => olderFrom(account))
  // useState serves to keep one Entry for as long as the form is open; one made anew at each
  // render would lose track of a running save. When editing, this is false.
  const [entry] = useState(
    () =>
      !account &&
      new Entry(app, {
        form: 'older-bank-account',
        typed: ofEntry,
        waits: false,
        day: 'none',
        // The Entry is made at the first render but calls this later, so get() fetches what is
        // typed at that moment and not what the form began with.
        request: () => newOlderAccount(get()),
        ...accounts.newAccount,
      }),
  )
  // Made in both cases, since hooks may not depend on a condition, but used only when there is no
  // Entry.
  const [changing] = useState(() => new SureSave(app))
  // From here on the button needs one object, whichever way the account is saved.
  const saving = entry ? entry.saving : changing
  // Set by save alone, so a message stays beside its field until the next tap on the button, even
  // if the field has been corrected.
  const [errors, setErrors] = useState<ReturnType<typeof olderProblems>>({})
  // The order matters: check, send, wait for the end, and only then report success and close.
  // Closing earlier would take the typed values off the screen before their fate is known.
  const save = async () => {
    // The second argument is true for a new account, the one case in which the number, the IFSC
    // code and the opening balance are typed.
    const problems = olderProblems(typed, !account)
    // Also runs with an empty object, which clears the messages of the attempt before.
    setErrors(problems)
    // A single problem keeps everything from being sent.
    if (Object.keys(problems).length > 0) return
    // account! holds because entry is false just where an account was handed in. olderChange gets
    // that account along with the typed values to make the change from.
    const end = entry
      ? await entry.save()
      : await accounts.updateAccount(saving, account!, olderChange(typed, account!))
    // On any other end the form stays open with all that was typed, and SureButton, which follows
    // the same saving, has the lead for the message.
    if (end !== 'saved') return
    SnackbarHelper.showSuccess(`Bank account ${account ? 'updated' : 'created'} successfully`)
    close()
  }
  // Closing the list keeps the type. After a choice showsOverdraft is asked again with the new
  // values, so the overdraft section can come or go.
  const pickType = async () => {
    const type = await choose<string>({ title: 'Account Type', options: ACCOUNT_TYPES, selected: typed.type })
    if (type) change({ type })
  }
  // name serves three times: as the field in typed, as the key in errors and as the end of the
  // testId, so 'odLimit' gives account-form-odLimit. error stands after the spread so that it wins
  // over one that field might bring.
  const amount = (label: string, name: 'opening' | 'odLimit') => (
    <CustomTextField
      label={label}
      hint="0"
      icon={<WalletIcon />}
      prefix="₹"
      keyboard="decimal"
      {...field(name)}
      error={errors[name]}
      testId={`account-form-${name}`}
    />
  )
  // SureFields gets the Entry for a new account, or saving and work for a change. Number and IFSC
  // code are typed only for a new account and stand as plain text afterwards; the opening balance,
  // too, is asked just once. The switch for an active account appears only when editing. A type
  // that ACCOUNT_TYPES doesn't know is shown as it is stored.
  return (
    <Page
      pad="16px"
      title={account ? 'Edit Bank Account' : 'Add Bank Account'}
      onBack={close}
      bottom={
        <PageFoot>
          <SureButton
            of={saving}
            label="Save Account"
            lead={`Failed to ${account ? 'update' : 'create'} bank account: `}
            testId="account-form-save"
            errorTestId="account-form-error"
            onSave={save}
          />
        </PageFoot>
      }
    >
      <SureFields {...(entry ? { of: entry } : { of: saving, work })}>
        <Section icon={<BankIcon />} title="Bank Details">
          <CustomTextField
            label="Bank Name"
            hint="e.g., State Bank of India"
            icon={<BankIcon />}
            {...field('bank')}
            error={errors.bank}
            testId="account-form-bank"
          />
          <CustomTextField
            label="Account Holder Name"
            hint="As per bank records"
            icon={<PersonIcon />}
            {...field('holder')}
            error={errors.holder}
            testId="account-form-holder"
          />
          {account ? (
            <div data-testid="account-form-fixed">
              <KeyValue label="Account Number" value={account.accountNumber} />
              <KeyValue label="IFSC Code" value={account.ifscCode} />
              <p className={shared.soft13}>{numberIsFixed}</p>
            </div>
          ) : (
            <>
              <CustomTextField
                label="Account Number"
                hint="Account number"
                icon={<NumbersIcon />}
                keyboard="numeric"
                {...field('number')}
                error={errors.number}
                testId="account-form-number"
              />
              <CustomTextField
                label="IFSC Code"
                hint="e.g., SBIN0001234"
                icon={<LabelIcon />}
                autoCapitalize="characters"
                {...field('ifsc')}
                error={errors.ifsc}
                testId="account-form-ifsc"
              />
            </>
          )}
          <CustomTextField
            label="Branch Name (Optional)"
            hint="Branch name"
            icon={<LocationIcon />}
            {...field('branch')}
          />
        </Section>
        <Section icon={<WalletIcon />} title="Account Type">
          <PickField
            label="Account Type"
            hint=""
            value={ACCOUNT_TYPES.find(({ value }) => value === typed.type)?.label ?? typed.type}
            testId="account-form-type"
            onTap={pickType}
          />
        </Section>
        {!account && (
          <Section icon={<RupeeIcon />} title="Opening Balance">
            {amount('Opening Balance', 'opening')}
          </Section>
        )}
        {showsOverdraft(typed) && (
          <Section icon={<TrendIcon />} title="Overdraft Settings">
            {amount('OD Limit', 'odLimit')}
            <CustomTextField
              label="OD Interest Rate"
              hint="0"
              icon={<TrendIcon />}
              trailing="%"
              keyboard="decimal"
              {...field('odInterest')}
              error={errors.odInterest}
              testId="account-form-odInterest"
            />
          </Section>
        )}
        <Section icon={<SettingsIcon />} title="Settings">
          <SwitchRow
            icon={<StarIcon />}
            label="Set as Default Account"
            isOn={typed.isDefault}
            testId="account-form-default"
            onChange={(isDefault) => change({ isDefault })}
          />
          <SwitchRow
            icon={<CardIcon />}
            label="Set as Primary Account"
            isOn={typed.isPrimary}
            onChange={(isPrimary) => change({ isPrimary })}
          />
          {account && (
            <SwitchRow
              icon={<CheckCircleIcon />}
              label="Account Active"
              isOn={typed.isActive}
              testId="account-form-active"
              onChange={(isActive) => change({ isActive })}
            />
          )}
        </Section>
        <Section icon={<NotesIcon />} title="Notes (Optional)">
          <CustomTextField label="Notes" hint="Additional notes" icon={<NotesIcon />} lines={3} {...field('notes')} />
        </Section>
      </SureFields>
    </Page>
  )
})

/**
 * Has to stay outside the form: a component defined within it would be a new one at each render,
 * and React would build its fields anew, so the one being typed in would lose the focus.
 */
const Section = ({ icon, title, children }: { icon: ReactNode; title: string; children: ReactNode }) => (
  <section>
    <h2 className={styles.heading}>
      {icon}
      {title}
    </h2>
    <Card pad={16}>
      <div className={styles.fields}>{children}</div>
    </Card>
  </section>
)
