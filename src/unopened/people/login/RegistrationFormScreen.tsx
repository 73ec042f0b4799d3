/*
 * Collects the firm's name and its first shop and lets RegistrationFormState do the registering.
 * Success closes the page towards home. Failure leaves it open with the error text, and if the
 * number turned out to have an account, with a button to the login page as well. Going back hands
 * the owner's data to the 'owner' place, so that what was entered there isn't lost.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { CheckCircleIcon, LocationIcon, OfficeIcon, PersonIcon, ShopIcon } from '#kit/icons.ts'
import { FormError } from '#kit/layout/FormError.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useBack, useBusy } from '#kit/stack/useLayer.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './login.module.css'
import { OlderPage } from './OlderPage.tsx'
import { RegistrationFormState } from './RegistrationFormState.ts'
import type { NewOwner, NextPlace } from './screens.ts'

export default observer(function RegistrationFormScreen({ close, ...owner }: ScreenProps<NewOwner, NextPlace>) {
  const app = useApp()
  const [state] = useState(() => new RegistrationFormState(app, owner))
  // change is called apart from its object, so it works only as a method bound to the state. The
  // three field errors are read further down, once isAsked is set.
  const { company, shopName, shopAddress, busy, isAsked, error, hasAccount, change } = state
  useBusy(busy)
  // The outer arrow is the initializer that useState runs; the inner one is the handler it keeps.
  // A single arrow would call close during the first render. The handler stays the same function
  // across renders, with the owner and close of the first one, and `to` comes after the spread so
  // that it wins.
  const [back] = useState(() => () => close({ ...owner, to: 'owner' }))
  useBack(back)
  const register = async () => {
    // The state resolves only after the first shop has been tried too, so the page can stay busy
    // for a while. With three tries and 3000 ms between them, the waits alone add up to 6 seconds.
    // A shop that fails still gives true, because the account exists by then.
    if (await state.register()) close({ to: 'home' })
  }
  return (
    <OlderPage onBack={busy ? undefined : back} testId="firm-page">
      <div className={styles.steps} aria-hidden="true">
        <i />
        <i />
        <i />
      </div>
      <h1 className={styles.title}>Set up your business</h1>
      <p className={styles.sub}>Tell us about your business to get started</p>
      <div className={styles.owner}>
        <PersonIcon />
        <div>
          {owner.fullName && <b>{owner.fullName}</b>}
          <p>{owner.phone}</p>
        </div>
        <CheckCircleIcon />
      </div>
      <CustomTextField
        label="Company / Business Name"
        hint="e.g. Sharma Wine Shop"
        icon={<OfficeIcon />}
        autoCapitalize="words"
        disabled={busy}
        error={isAsked ? state.companyError : ''}
        value={company}
        testId="firm-company"
        onChange={(text) => change({ company: text })}
      />
      <CustomTextField
        label="Shop Name"
        hint="e.g. Main Branch"
        icon={<ShopIcon />}
        autoCapitalize="words"
        disabled={busy}
        error={isAsked ? state.shopNameError : ''}
        value={shopName}
        testId="firm-shop"
        onChange={(text) => change({ shopName: text })}
      />
      <CustomTextField
        label="Shop Address"
        hint="e.g. 123 MG Road, Mumbai"
        icon={<LocationIcon />}
        autoCapitalize="sentences"
        lines={4}
        disabled={busy}
        error={isAsked ? state.shopAddressError : ''}
        value={shopAddress}
        testId="firm-address"
        onChange={(text) => change({ shopAddress: text })}
      />
      <FormError text={error} testId="firm-error" />
      {hasAccount && <CustomButton label="Sign in" testId="firm-sign-in" onTap={() => close({ to: 'login' })} />}
      <CustomButton label="Complete Registration" minHeight={54} busy={busy} testId="firm-go" onTap={register} />
    </OlderPage>
  )
})
