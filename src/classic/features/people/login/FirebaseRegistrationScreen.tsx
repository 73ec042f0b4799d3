/*
 * Takes the details of a new business whose phone number has just been proved by a one-time code.
 * FirebaseRegistrationState holds the fields, their errors and the request; the page hands it what
 * is typed and draws one name field for each entry in its `shops`. The page ends by closing with a
 * NextPlace, which tells the opener where to go: what `submit` gives, the login, or back to
 * proving the number.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { setUpShop } from '#classic/features/people/onboarding/screens.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { LocationIcon, MailIcon, NumbersIcon, OfficeIcon, PersonIcon, ShopIcon } from '#kit/icons.ts'
import { FormError } from '#kit/layout/FormError.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useBack, useBusy } from '#kit/stack/useLayer.ts'
import { useApp } from '#l10n/useApp.ts'
import { FirebaseRegistrationState } from './FirebaseRegistrationState.ts'
import styles from './login.module.css'
import { OlderPage } from './OlderPage.tsx'
import type { NextPlace } from './screens.ts'

/**
 * The phone number comes in from the opener, and NextPlace is what `close` hands back.
 */
type Props = ScreenProps<{ readonly phone: string }, NextPlace>

export default observer(function FirebaseRegistrationScreen({ phone, close }: Props) {
  const app = useApp()
  // The phone number is taken at the first render; a later change of the prop would not reach the
  // state.
  const [state] = useState(() => new FirebaseRegistrationState(app, phone))
  // `change` is used without its object, and `setShopCount` is passed on in the same way, so both
  // have to stay bound to the state. Written as ordinary methods they would lose `this`.
  const { business, shopCount, shops, ownerName, email, address, busy, error, hasAccount, change } = state
  useBusy(busy)
  // Later it may be gone because somebody is signed in.
  const [isProved] = useState(state.isProved)
  // Without a proved number nothing can be registered, so the page closes right after mounting. It
  // does so in an effect because closing changes other components, which mustn't happen during a
  // render.
  useEffect(() => {
    if (!isProved) close(state.proveAgain())
  }, [isProved, state, close])
  // The outer function is the initialiser and the inner one is the value kept, so `leave` is the
  // same function at each render. With a single arrow React would call it on mount and close the
  // page at once. Leaving gives up the registration, and the text says that a new code is needed.
  const [leave] = useState(() => () => close(state.proveAgain('Registration rok di — dobara OTP karein.')))
  // Back from the layer and the page's own arrow take the same way out.
  useBack(leave)
  // Both the button and the state guard this: fields are locked while `busy`, so what was sent is
  // what is still shown if it fails.
  const submit = async () => {
    const next = await state.submit()
    // Without a next place the page stays open, and the errors stand at the fields or above the
    // button. `setUpShop` needs only `app`, which this closure holds, so it can run after the page
    // is gone.
    if (next) close(next)
    // The page has closed with the sign-in: nobody hears where it leads.
    if (next?.to === 'shopSetup') await setUpShop(app)
  }
  // The arrow has no handler while the request runs, so it can't be left halfway. The count field
  // keeps digits only, two at most: 'a1b23' becomes '12'. That filter lets 45 through; whether a
  // number is allowed is told by `wrongCount`. The shop fields are counted from 1 in label and
  // test id, but `setShopName` takes the place from 0.
  return (
    <OlderPage onBack={busy ? undefined : leave} testId="fbreg">
      <h1 className={styles.title}>Nai dukan darj karein</h1>
      <p className={styles.sub}>Number OTP se pakka ho gaya. Bas yeh bharein — SMS nahi aayega.</p>
      <CustomTextField
        label="Business ka naam *"
        hint="e.g. Sharma Wines"
        icon={<OfficeIcon />}
        autoCapitalize="words"
        disabled={busy}
        error={state.errorOf('business_name')}
        value={business}
        testId="fbreg-business"
        onChange={(text) => change({ business: text })}
      />
      <CustomTextField
        label="Kitni dukaanein hain? *"
        hint="1 se 20"
        icon={<NumbersIcon />}
        keyboard="numeric"
        filter={(text) => text.replace(/\D/g, '').slice(0, 2)}
        disabled={busy}
        error={state.wrongCount}
        value={shopCount}
        testId="fbreg-dukaan-ginti"
        onChange={state.setShopCount}
      />
      {shops.map(({ name, error: wrong }, at) => (
        <CustomTextField
          // biome-ignore lint/suspicious/noArrayIndexKey: a shop is known by its place in the list
          key={at}
          label={`Dukan ${at + 1} ka naam *`}
          icon={<ShopIcon />}
          autoCapitalize="words"
          disabled={busy}
          error={wrong}
          value={name}
          testId={`fbreg-dukaan-${at + 1}`}
          onChange={(text) => state.setShopName(at, text)}
        />
      ))}
      <CustomTextField
        label="Maalik ka poora naam *"
        hint="First Last"
        icon={<PersonIcon />}
        autoComplete="name"
        autoCapitalize="words"
        disabled={busy}
        error={state.errorOf('owner_name')}
        value={ownerName}
        testId="fbreg-owner"
        onChange={(text) => change({ ownerName: text })}
      />
      <CustomTextField
        label="Email *"
        hint="ramesh@example.com"
        icon={<MailIcon />}
        keyboard="email"
        autoComplete="email"
        autoCapitalize="none"
        disabled={busy}
        error={state.errorOf('email')}
        value={email}
        testId="fbreg-email"
        onChange={(text) => change({ email: text })}
      />
      <CustomTextField
        label="Pata (optional)"
        hint="e.g. 12 MG Road, Indore"
        icon={<LocationIcon />}
        lines={4}
        disabled={busy}
        error={state.errorOf('address')}
        value={address}
        testId="fbreg-address"
        onChange={(text) => change({ address: text })}
      />
      <FormError text={error} testId="fbreg-error" />
      {hasAccount && <CustomButton label="Login karein" testId="fbreg-login" onTap={() => close({ to: 'login' })} />}
      <CustomButton label="Dukan darj karein" minHeight={54} busy={busy} testId="fbreg-submit" onTap={submit} />
    </OlderPage>
  )
})
