/*
 * A board of buttons that opens the pages of the older sign-in, either from the start or one by
 * one. The number in the field is shared by the single pages. Most are reached through `leadOn`
 * with the same kind of place that the pages themselves pass on, so each button has to supply what
 * an earlier page would have handed over. The second factor is opened directly.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { typedIndianMobile } from '#core/phone/indianMobile.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { LogoutService } from '#data/people/account/LogoutService.ts'
import { FirebasePhoneAuthService } from '#data/people/phone-code/FirebasePhoneAuthService.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { RegistrationTokenStore } from '#unopened/people/account/RegistrationTokenStore.ts'
import { leadOn } from './leadOn.ts'
import { twoFactorScreen } from './screens.ts'

/**
 * Ten minutes. The expiry is worked out here because what `sendCode` gives back isn't used.
 */
const CODE_LIVES_MS = 600_000

/** "Sign in" is the way that people took. The others show one page alone, for the number that is typed. */
export default observer(function OlderSignInGallery() {
  const app = useApp()
  const { user } = app.get(AuthProvider)
  const [phone, setPhone] = useState('9812345678')
  const enterCode = async () => {
    // The field's 9812345678 is sent as +919812345678. The code page opens after this has gone
    // through; if it rejects, no page opens.
    await new FirebasePhoneAuthService(app).sendCode(`+91${phone}`)
    const expiresAt = new Date(app.platform.clock.now().getTime() + CODE_LIVES_MS)
    await leadOn({ to: 'code', phone, sessionId: '', expiresAt })
  }
  const showForm = () => {
    // The form looks up a token for this very number when it is sent, so one has to be kept first.
    // After 900 000 ms the store drops it, and sending the form then leads back to the login.
    app.get(RegistrationTokenStore).keep(phone, 'none')
    return leadOn({ to: 'firmWithShops', phone })
  }
  // What the owner page would have gathered, for the button that opens the firm page alone.
  const owner = { phone, email: 'asha@example.com', fullName: 'Asha Patil' }
  return (
    <main data-look="older" style={{ display: 'grid', gap: 12, padding: 16 }}>
      <p data-testid="older-user">{user ? `${user.firstName} ${user.phone}` : 'Signed out'}</p>
      <CustomButton label="Sign in" testId="older-sign-in" onTap={() => leadOn({ to: 'login' })} />
      <CustomTextField
        label="Number"
        keyboard="tel"
        filter={typedIndianMobile}
        value={phone}
        testId="older-phone"
        onChange={setPhone}
      />
      <CustomButton label="Code page" testId="older-code" onTap={enterCode} />
      <CustomButton
        label="Second factor"
        testId="older-2fa"
        onTap={() => open(twoFactorScreen, { pendingToken: '' })}
      />
      <CustomButton label="New owner" testId="older-owner" onTap={() => leadOn({ to: 'owner', phone })} />
      <CustomButton label="New firm" testId="older-firm" onTap={() => leadOn({ ...owner, to: 'firm' })} />
      <CustomButton label="New firm with shops" testId="older-firm-shops" onTap={showForm} />
      <CustomButton label="Sign out" testId="older-sign-out" onTap={() => app.get(LogoutService).logout()} />
    </main>
  )
})
