import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { JsonFields } from '#core/json/JsonFields.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { AuthProvider } from '#data/account/AuthProvider.ts'
import { DeviceLimitException } from '#data/account/authRecords.ts'
import { Button } from '#kit/controls/Button.tsx'
import { Field } from '#kit/controls/Field.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { Notice } from './Notice.tsx'

/** Number and code, against the stand-in's phone service. The real login takes its place. */
export default observer(function BareLogin() {
  const t = useTexts(commonTexts)
  const app = useApp()
  const auth = app.get(AuthProvider)
  const [phone, setPhone] = useState('')
  const [code, setCode] = useState('')
  const [sent, setSent] = useState<string>()
  const [error, setError] = useState<string>()

  // Gives the wanted text out of the answer, or undefined after a refusal, whose message it shows.
  // A success clears the message of an earlier try.
  const ask = async (path: string, body: object, key: string) => {
    const answer = await app.get(ApiClient).post(path, { body, token: 'none', tenant: 'none' })
    setError(answer.isSuccess ? undefined : answer.message)
    return answer.isSuccess ? new JsonFields(answer.data).text(key) : undefined
  }
  // After a refusal `sent` is undefined, so the page stays at the number.
  const send = async () => setSent(await ask('/standin/phone/send', { phone: `+91${phone}` }, 'verification_id'))
  const check = async () => {
    const proof = await ask('/standin/phone/check', { verification_id: sent, code }, 'id_token')
    // Without a proof ask() has shown the reason already.
    if (!proof) return
    try {
      await auth.verifyFirebaseToken(proof)
      // A sign-in can also fail without throwing, and then its reason stands in auth.error.
      setError(auth.error)
    } catch (failure) {
      if (failure instanceof DeviceLimitException) setError(failure.message)
      else throw failure
    }
  }
  return (
    <Notice title={t.login}>
      <Field
        label={t.phoneNo}
        testId="v2-login-phone"
        keyboard="tel"
        filter="digits"
        value={phone}
        onChange={setPhone}
      />
      {sent && (
        <Field label="OTP" testId="v2-otp-0" keyboard="numeric" filter="digits" value={code} onChange={setCode} />
      )}
      {error && <p role="alert">{error}</p>}
      <Button label={t.continue} testId="v2-login-aage" onTap={sent ? check : send} />
    </Notice>
  )
})
