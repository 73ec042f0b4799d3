/*
 * Offers a page for sending money that in fact creates a cash request, through the same
 * useCashRequest as the request form. The user picks a colleague, types an amount and perhaps a
 * note, and these collect in one entry. The button runs ask, which checks the amount, fills in a
 * missing note, sends, and closes the page on success. An entry that is locked, since it may have
 * arrived already, skips the check and the filling in and goes straight to send.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { tellUsersApart } from '#data/money/cash/tellApart.ts'
import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { AmountField, CustomTextField } from '#kit/controls/Field.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { SureFields } from '#kit/forms/SureForm.tsx'
import { SendIcon } from '#kit/icons.ts'
import { ListNote } from '#kit/layout/ListNote.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { characters } from '#kit/names/avatarOf.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useApp } from '#l10n/useApp.ts'
import { useCashList } from '#unopened/kit/cash/useCashList.ts'
import styles from './cash.module.css'
import { roleWords } from './entryLook.ts'
import { colleagues, nameOf } from './membersToAsk.ts'
import { AskedNote } from './RequestCashForm.tsx'
import { useCashRequest, wrongAmount } from './useCashRequest.ts'

/**
 * Value and label come from one text, and the value has to be text to match typed.amount when the
 * chips mark the chosen one.
 */
const QUICK = ['100', '500', '1000', '5000'].map((value) => ({ value, label: `₹${value}` }))

/** It sends none: the colleague is asked, and it is he who pays when he accepts. */
export default observer(function SendMoney({ shopId, close }: ScreenProps<{ shopId: string }>) {
  const app = useApp()
  const { haptics } = app.platform
  // The shop is fixed by whoever opened the page, not by the shop selected in the app.
  const { entry, typed, change, field, send } = useCashRequest(() => shopId)
  const { saving } = entry
  const [wrong, setWrong] = useState('')
  // The team's own list is for those who manage it, and a salesman would find nobody.
  const users = useCashList((lists) => lists.users())
  // Until the users are there this is an empty list, so nobody is picked and the button stays
  // without an action unless saving is locked.
  const others = colleagues(users.value ?? [], app.session.getUserId())
  const details = tellUsersApart(others)
  // Used twice: for an empty list of users, and for one in which nobody is left after the user's
  // own id was handed to colleagues.
  const nobody = <ListNote text="No users available to send money to" />
  const picked = others.find(({ id }) => id === typed.personId)
  // Undefined when nobody is picked, which can be so while an earlier attempt is taken up again.
  // The label and the success message both allow for that.
  const name = picked && nameOf(picked)
  const ask = async () => {
    const problem = wrongAmount(typed.amount, 'Please enter an amount')
    // The check and the default note belong to a new attempt. For a locked one they would alter
    // the entry, or stop it, while its first sending may already have arrived.
    if (!saving.locked) {
      setWrong(problem)
      if (problem) return
      // Has to come before send, so that the note goes out with the request. With Ravi picked and
      // the field left empty, it reads "Direct transfer to Ravi". The button needs somebody picked
      // on this path, so the name is there.
      if (!typed.reason) change({ reason: `Direct transfer to ${name}` })
    }
    // The medium tap marks the start of an attempt and comes after the checks, so a wrong amount
    // gives none. The heavy one below marks success.
    haptics.medium()
    // Without success the page stays open and keeps the entry for another try.
    if (!(await send())) return
    haptics.heavy()
    SnackbarHelper.showSuccess(`Cash request sent${name ? ` to ${name}` : ''}`)
    close()
  }
  return (
    <Page pad="16px" title="Send Money" onBack={close}>
      <div className={styles.form}>
        <SureFields of={entry}>
          <AskedNote />
          <h2 className={styles.heading}>Select Recipient</h2>
          <LoadView of={users} failed="Failed to load users" empty={nobody}>
            {() => (
              <div className={styles.people}>
                {others.length === 0 && nobody}
                {others.map((one) => (
                  <Tap
                    key={one.id}
                    className={styles.person}
                    aria-pressed={one.id === typed.personId}
                    haptic="selection"
                    testId={`send-to-${one.id}`}
                    onTap={() => change({ personId: one.id })}
                  >
                    <i aria-hidden="true">{characters(nameOf(one))[0]?.toUpperCase() ?? 'U'}</i>
                    <span>{nameOf(one)}</span>
                    <small>{[one.role && roleWords(one.role), details.get(one.id)].filter(Boolean).join(' · ')}</small>
                  </Tap>
                ))}
              </div>
            )}
          </LoadView>
          <AmountField label="Enter Amount" isBig hint="0" error={wrong} testId="send-amount" {...field('amount')} />
          <ChoiceChips
            label="Enter Amount"
            look="outlined"
            items={QUICK}
            value={typed.amount}
            onPick={(amount) => change({ amount })}
          />
          <CustomTextField
            label="Add a note (optional)"
            hint="What is this payment for?"
            lines={4}
            testId="send-note"
            {...field('reason')}
          />
        </SureFields>
        <SureButton
          of={saving}
          label={name ? `Send to ${name}` : 'Select a recipient'}
          icon={name && <SendIcon />}
          refused={() => ''}
          testId="send-money"
          errorTestId="send-money-error"
          // What may have arrived is looked for before the team's list is there.
          onSave={picked || saving.locked ? ask : undefined}
        />
      </div>
    </Page>
  )
})
