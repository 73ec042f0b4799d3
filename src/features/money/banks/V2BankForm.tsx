/*
 * One form both for adding a bank account and for changing one; whether `account` is given decides
 * which. The typed fields live in `useTyped`. A new account is saved through an entry built from
 * them, an existing one through `updateAccount` with a `SureSave` of its own, and `saving` stands
 * for whichever applies. Saving checks the right and the fields, sends, and closes with true only
 * on the end "saved". Number, IFSC and kind can be typed only for a new account and are shown as
 * fixed afterwards.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { SureSave } from '#core/pending/SureSave.ts'
import { BankAccounts } from '#data/money/banks/BankAccounts.ts'
import {
  ACCOUNT_KINDS,
  accountChangeFrom,
  accountProblem,
  isOverdraft,
  maskedAccountNumber,
  typedFrom,
} from '#data/money/banks/bankRules.ts'
import type { TenantBankAccount } from '#data/money/banks/TenantBankAccount.ts'
import { bankTexts } from '#data/money/banks/texts/index.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { ChoiceField } from '#kit/controls/ChoiceField.tsx'
import { V2AmountField, V2Field } from '#kit/controls/Field.tsx'
import { SwitchRow } from '#kit/controls/SwitchRow.tsx'
import { SureButton, SureFields } from '#kit/forms/SureForm.tsx'
import { useTyped } from '#kit/forms/useTyped.ts'
import { V2FormCard } from '#kit/layout/Card.tsx'
import { V2FormHint } from '#kit/layout/FormText.tsx'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { V2Page } from '#kit/layout/V2Page.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { snack } from '#kit/stack/snack.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { workTexts } from '#l10n/work/texts/index.ts'
import { useBankWords } from './bankWords.ts'
import { newAccountEntry } from './newAccountEntry.ts'
import { bankScreenTexts } from './texts/index.ts'

/**
 * The `true` is the answer the screen closes with, and has to match the one declared for
 * `bankFormScreen`.
 */
type Props = ScreenProps<{ account?: TenantBankAccount }, true>

const AccountForm = observer(function AccountForm({ account, close }: Props) {
  const app = useApp()
  const t = useTexts(bankTexts)
  const screen = useTexts(bankScreenTexts)
  const { optional } = useTexts(workTexts)
  const { kindLabel } = useBankWords()
  const accounts = app.get(BankAccounts)
  // Starts from the given account's values, or from those that `typedFrom` yields for undefined
  // when the account is new.
  const { typed, change, field, work, ofEntry } = useTyped(() => typedFrom(account))
  // Built in the state's initializer, so the same entry lasts for the life of the form; a new one
  // on each render would lose track of a save under way. With an account there is none, and
  // `entry` being undefined marks a change from here on.
  const [entry] = useState(() => (account ? undefined : newAccountEntry(app, ofEntry)))
  // Kept in state for the same reason: `locked` has to outlast the render in which it was set.
  const [changing] = useState(() => new SureSave(app))
  // The button, the fields and `save` all have to look at this same object, or they would disagree
  // about whether a save is locked.
  const saving = entry ? entry.saving : changing
  const [wrong, setWrong] = useState('')
  // Of an existing account the server's own word: `typed.kind` is "savings" for a kind that the form doesn't know.
  const kind = account?.accountType ?? typed.kind

  const save = async () => {
    // Puts the kind decided above over the typed one. For an account whose kind is "cash_credit"
    // the check and the change then see that kind, whatever `typed.kind` holds.
    const now = { ...typed, kind }
    // A locked save skips the check, as an earlier attempt is still to be settled and a complaint
    // about a field would block that. The second argument is true for a new account.
    const problem = saving.locked ? undefined : accountProblem(now, !account)
    // The keys are the problems that `accountProblem` can name; a new one there needs its words
    // here.
    const words = {
      bank: t.enterBankName,
      holder: t.enterHolderName,
      number: t.accountNumberRule,
      ifsc: t.ifscRule,
      amount: screen.validAmount,
      interest: t.interestRule,
    }
    // The right is asked at the tap, not when the form opens, so a right lost in the meantime
    // counts. A locked save passes without it.
    const isAllowed = saving.locked || app.get(AuthProvider).may('addBanks')
    // A missing right outranks a wrong field: there is no use in correcting the IFSC first when
    // the account may not be saved at all.
    const text = isAllowed ? (problem ? words[problem] : '') : screen.notAllowed
    // Set even when empty, which clears the message of the tap before.
    setWrong(text)
    if (text) return
    // Without an entry the account is there, since `entry` is left out only when one was given;
    // that is what `account!` relies on.
    const end = entry ? await entry.save() : await accounts.updateAccount(saving, account!, accountChangeFrom(now))
    // On any other end the form stays open with what was typed, and no success is announced.
    if (end !== 'saved') return
    snack(account ? t.accountUpdated : t.accountAdded(typed.bank.trim()), { tone: 'success' })
    close(true)
  }
  // For a new account the empty string merely stands in: neither the subtitle nor the fixed card
  // is drawn then.
  const masked = maskedAccountNumber(account?.accountNumber ?? '')
  return (
    <V2Page
      pad="16px"
      title={account ? t.editBankAccount : t.newAccount}
      subtitle={account && [account.bankName, masked].filter(Boolean).join(' · ')}
      onBack={close}
      bottom={
        <PageFoot>
          <SureButton
            of={saving}
            label={t.save}
            wrong={wrong}
            refused={({ mayHaveArrived, statusCode }) => {
              // The status comes first, so a 403 is told as a missing right even if the request
              // may have arrived. For the rest this form has words only when it may have arrived;
              // undefined gives none of its own.
              if (statusCode === 403) return screen.notAllowed
              return mayHaveArrived ? t.notSaved : undefined
            }}
            testId="v2-bankf-bachao"
            errorTestId="v2-bankf-galti"
            onSave={save}
          />
        </PageFoot>
      }
    >
      <SureFields {...(entry ? { of: entry } : { of: saving, work })}>
        <V2Field
          label={t.bankName}
          hint={t.bankNameExample}
          {...field('bank')}
          autoCapitalize="words"
          testId="v2-bankf-bank"
        />
        <V2Field
          label={t.holderName}
          hint={t.holderNameHint}
          {...field('holder')}
          autoCapitalize="words"
          testId="v2-bankf-dharak"
        />
        {account ? (
          <V2FormCard>
            <KeyValue look="v2" label={t.accountNumber} value={masked} testId="v2-bankf-number-pakka" />
            <KeyValue look="v2" label={t.ifscCode} value={account.ifscCode} testId="v2-bankf-ifsc-pakka" />
            <KeyValue look="v2" label={t.accountType} value={kindLabel(kind)} testId="v2-bankf-kism-pakka" />
            <V2FormHint text={t.numberIsFixed} />
          </V2FormCard>
        ) : (
          <>
            <V2Field
              label={t.accountNumber}
              {...field('number')}
              keyboard="numeric"
              filter={(text) => text.replace(/[^\d\s-]/g, '')}
              testId="v2-bankf-number"
            />
            <V2Field
              label={t.ifscCode}
              hint={t.ifscExample}
              {...field('ifsc')}
              maxLength={28}
              filter={(text) => text.toUpperCase()}
              testId="v2-bankf-ifsc"
            />
          </>
        )}
        <V2Field label={t.branch} note={optional} {...field('branch')} testId="v2-bankf-branch" />
        {!account && (
          <>
            <ChoiceField
              label={t.accountType}
              value={kind}
              items={ACCOUNT_KINDS.map((value) => ({
                value,
                label: kindLabel(value),
                testId: `v2-bankf-kism-${value}`,
              }))}
              onPick={(kind) => change({ kind })}
            />
            <V2Field
              label={t.openingBalance}
              hint="₹0"
              {...field('opening')}
              // Some phones have no minus among the digits.
              keyboard={isOverdraft(kind) ? 'text' : 'decimal'}
              filter="balance"
              testId="v2-bankf-shuru"
            />
          </>
        )}
        {isOverdraft(kind) && (
          <>
            <V2AmountField label={t.odLimit} {...field('odLimit')} testId="v2-bankf-od-seema" />
            <V2Field
              label={t.odInterest}
              hint="0"
              {...field('odInterest')}
              keyboard="decimal"
              filter="plainRupees"
              testId="v2-bankf-od-byaj"
            />
          </>
        )}
        <V2FormCard pad={0}>
          <SwitchRow
            label={t.mainAccount}
            sub={t.mainAccountExplained}
            isOn={typed.isMain}
            testId="v2-bankf-mukhya"
            onChange={(isMain) => change({ isMain })}
          />
          {account && (
            <SwitchRow
              label={t.accountInUse}
              isOn={typed.isActive}
              testId="v2-bankf-chalu"
              onChange={(isActive) => change({ isActive })}
            />
          )}
        </V2FormCard>
        <V2Field label={screen.note} note={optional} {...field('note')} lines={4} testId="v2-bankf-note" />
      </SureFields>
    </V2Page>
  )
})

/**
 * The default export is what `bankFormScreen` loads through its import().
 */
export default AccountForm
