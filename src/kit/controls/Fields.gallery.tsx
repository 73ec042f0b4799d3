/*
 * Draws the form fields one under another, so that they can be seen and tried in several states
 * and scripts. The ones that need a caller to hold their text get it from `kept`, `Smart` or
 * `Codes`, which keep it in local state. The availability checks are answered here after a pause,
 * without a server.
 */
import { useState } from 'react'
import { SmartEmailInput } from '#classic/kit/controls/SmartEmailInput.tsx'
import { SmartPhoneInput } from '#classic/kit/controls/SmartPhoneInput.tsx'
import { OtpCodeField } from '#kit/OtpCodeField.tsx'
import Person from '~icons/ic/baseline-person'
import { CheckRow } from './CheckRow.tsx'
import { AmountField, CustomTextField, Field, type FieldProps, V2Field } from './Field.tsx'
import { PickField } from './PickField.tsx'
import { BvSearchField, InboxSearch, V2SearchField } from './SearchField.tsx'

const HINDI = 'यह नंबर पहले से किसी और दुकान में दर्ज है, पहले वहाँ के मालिक से बात करके हटवाइए और फिर यहाँ जोड़िए'

/**
 * Call it outside of any render, as below: each call makes a new component type, and React would
 * mount that afresh, losing the text and the focus.
 */
const kept = (Piece: (props: FieldProps) => React.ReactNode) =>
  function Kept(props: Omit<FieldProps, 'value' | 'onChange'> & { start?: string }) {
    // `start` counts on the first render only; a later change of it leaves the text alone.
    const [text, setText] = useState(props.start ?? '')
    return <Piece {...props} value={text} onChange={setText} />
  }
const Plain = kept(Field)
const Newer = kept(V2Field)
const Older = kept(CustomTextField)
const Amount = kept(AmountField)

function Smart() {
  const [phone, setPhone] = useState('')
  const [email, setEmail] = useState('')
  const wait = () => new Promise((done) => setTimeout(done, 700))
  // The last digit picks the answer: 0 is available, 2 is taken but can be transferred, any other
  // is just taken.
  const checkPhone = async (full: string) => {
    await wait()
    // Asked after the pause, so going offline during those 700 ms rejects the check too.
    if (!navigator.onLine) throw new Error('offline')
    const needsTransfer = full.endsWith('2')
    return { available: full.endsWith('0'), message: 'यह नंबर इसी दुकान में है', needsTransfer, existingName: 'Ramesh' }
  }
  const checkEmail = async () => {
    await wait()
    return { isValid: true, isAvailable: true, message: '' }
  }
  return (
    <>
      <SmartPhoneInput value={phone} onChange={setPhone} onCheckAvailability={checkPhone} testId="phone" />
      <SmartEmailInput value={email} onChange={setEmail} onCheckAvailability={checkEmail} testId="email" />
    </>
  )
}

/**
 * The tick alone switches the error: typing another code doesn't take it away.
 */
function Codes() {
  const [code, setCode] = useState('12')
  const [refused, setRefused] = useState(false)
  return (
    <>
      <OtpCodeField label="OTP" value={code} hasError={refused} onChange={setCode} testId="otp" />
      <CheckRow checked={refused} onChange={setRefused}>
        यह कोड ग़लत है
      </CheckRow>
    </>
  )
}

/**
 * The search fields get no `value` and keep their own text. The "City" field has no `onTap`, which
 * disables it. In a JSX attribute `&#10;` is a real line break, where "\n" would stay two
 * characters.
 */
export default function Fields() {
  return (
    <main style={{ display: 'grid', gap: 14, padding: 16 }}>
      <Smart />
      <Plain label="Name" hint="Who is it?" icon={<Person />} />
      <Newer label="दुकान का नाम" note="(अगर चाहें)" hint="जैसे: श्री बालाजी वाइन्स" testId="name" />
      <Newer label="ಫೋನ್ ಸಂಖ್ಯೆ" start="98765" filter="digits" keyboard="numeric" error={HINDI} />
      <Newer label="వివరణ" lines={3} start="మొదటి వరుస&#10;రెండో వరుస" />
      <Older label="Current password" hint="At least 8 letters" password />
      <PickField label="ರಾಜ್ಯ" hint="ರಾಜ್ಯ ಆರಿಸಿ" onTap={() => {}} />
      <PickField label="City" hint="Choose the state first" />
      <Codes />
      <Amount label="Amount" start="1250.50" />
      <Field label="Only to read" value="₹12,34,567" />
      <Field label="Switched off" value="Off" disabled onChange={() => {}} />
      <V2SearchField hint="लोग या दुकान खोजें" testId="khoj" />
      <InboxSearch hint="Search chats" />
      <BvSearchField hint="ब्रांड खोजो" />
    </main>
  )
}
