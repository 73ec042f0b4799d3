import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { LoadedView } from '#kit/stack/LoadedView.tsx'
import { pageStack } from '#kit/stack/PageStack.ts'
import { useApp } from '#l10n/useApp.ts'
import { BhashaStep } from './BhashaStep.tsx'
import { laterSteps } from './laterSteps.ts'
import { type Kadam, V2LoginState } from './V2LoginState.ts'

/** How many steps the phone's back gesture can go back before it leaves the app. */
const STEPS_BACK: Readonly<Record<Kadam, number>> = { bhasha: 0, phone: 1, otp: 2, khata: 2 }

export default observer(function V2LoginScreen() {
  const app = useApp()
  const [login] = useState(() => new V2LoginState(app))
  useEffect(() => login.start(), [login])
  const { step, peeche } = login
  useEffect(() => pageStack.stepInside(STEPS_BACK[step], peeche), [step, peeche])
  useEffect(() => () => pageStack.stepInside(0), [])
  useEffect(loadSoon, [])
  if (step === 'bhasha') return <BhashaStep login={login} />
  return <LoadedView key={step} view={laterSteps[step]} props={{ login }} onLeave={peeche} />
})

/** What fails here is tried again when its step is opened. */
function loadSoon() {
  for (const step of [laterSteps.phone, laterSteps.otp]) step.load().catch(() => {})
}
