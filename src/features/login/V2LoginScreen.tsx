/*
 * Leads through the sign-in by showing the page for the current step. V2LoginState holds the step,
 * and the pages change it through the login they are given.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { LoadedView } from '#kit/stack/LoadedView.tsx'
import { pageStack } from '#kit/stack/PageStack.ts'
import { useApp } from '#l10n/useApp.ts'
import { BhashaStep } from './BhashaStep.tsx'
import { khataStep } from './khataStep.ts'
import { OtpStep } from './OtpStep.tsx'
import { PhoneStep } from './PhoneStep.tsx'
import { type Kadam, V2LoginState } from './V2LoginState.ts'

/** How many steps the phone's back gesture can go back before it leaves the app. */
const STEPS_BACK: Readonly<Record<Kadam, number>> = { bhasha: 0, phone: 1, otp: 2, khata: 2 }

export default observer(function V2LoginScreen() {
  const app = useApp()
  // Made once in useState, so that renders don't throw away what was entered.
  const [login] = useState(() => new V2LoginState(app))
  useEffect(() => login.start(), [login])
  const { step, peeche } = login
  useEffect(() => pageStack.stepInside(STEPS_BACK[step], peeche), [step, peeche])
  // Apart from the effect above, since it must run when the screen goes: steps left behind would
  // catch the back gesture elsewhere.
  useEffect(() => () => pageStack.stepInside(0), [])
  if (step === 'bhasha') return <BhashaStep login={login} />
  if (step === 'phone') return <PhoneStep login={login} />
  if (step === 'otp') return <OtpStep login={login} />
  return <LoadedView view={khataStep} props={{ login }} onLeave={peeche} />
})
