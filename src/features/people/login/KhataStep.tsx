/*
 * Shows the form of a new account and leads the user to the field that is wrong. KhataStep finds
 * or makes the NewAccountState for this login, starts it and gives it to Form, which draws it and
 * sends changes and the final tap back. The state judges the input; when it sets wrongField, an
 * effect scrolls to the element filed under that key.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useRef } from 'react'
import { accountTexts } from '#data/people/account/texts/index.ts'
import { V2RajyaSuchi } from '#data/people/places/V2RajyaSuchi.ts'
import { shopTexts } from '#data/people/shops/texts/index.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { CheckRow } from '#kit/controls/CheckRow.tsx'
import { V2Field } from '#kit/controls/Field.tsx'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { LoginPage, StepRow } from './LoginPage.tsx'
import { NewAccountState, type WrongField } from './NewAccountState.ts'
import { PlaceFields } from './PlaceFields.tsx'
import { shopListText } from './shopListText.ts'
import styles from './steps.module.css'
import { loginTexts } from './texts/index.ts'
import type { V2LoginState } from './V2LoginState.ts'

/**
 * Outside the component, so that the form outlives it when the user is sent back to prove his
 * number. The weak key lets the form go together with its login.
 */
const forms = new WeakMap<V2LoginState, NewAccountState>()

export default function KhataStep({ login }: { login: V2LoginState }) {
  const app = useApp()
  const known = forms.get(login)
  // The same number gets its form back; another number gets an empty one. Later renders find the
  // same object, so the effect below doesn't run again without need.
  const form = known?.phone === login.fullPhone ? known : new NewAccountState(app, login)
  forms.set(login, form)
  // start returns nothing, so leaving the step doesn't stop the keeping of what was typed. Calling
  // it again for the same form is harmless: it holds on to its first keeper.
  useEffect(() => form.start(), [form])
  // void keeps the promise from being taken for a cleanup, and the empty catch keeps a failed load
  // from becoming an unhandled rejection.
  useEffect(() => void V2RajyaSuchi.lao().catch(() => {}), [])
  return <Form login={login} form={form} />
}

const Form = observer(function Form({ login, form }: { login: V2LoginState; form: NewAccountState }) {
  const t = useTexts(accountTexts)
  const shop = useTexts(shopTexts)
  const { newAccount } = useTexts(loginTexts)
  // While the request runs, the count and the shop names are locked, so an error that names a shop
  // by its index still meets the same list.
  const { busy } = login
  const fields = useRef(new Map<WrongField, HTMLElement | null>())
  // A new function on each render, so React first calls the old one with null and then this one
  // with the element. Both happen before the effect below, which therefore finds the map filled. A
  // shop no longer shown leaves null behind.
  const placeOf = (field: WrongField) => (element: HTMLElement | null) => void fields.current.set(field, element)
  const { wrongField } = form
  // The object is tested and not its field, because the first shop has the index 0, which counts
  // as false.
  useEffect(() => {
    if (wrongField) fields.current.get(wrongField.field)?.scrollIntoView({ behavior: 'smooth', block: 'start' })
  }, [wrongField])
  // Missing input doesn't disable the button: the tap is what makes the form say which field it
  // needs.
  const foot = (
    <V2Button minHeight={54} label={t.createAccount} busy={busy} testId="v2-khata-banao" onTap={form.khataBanao} />
  )
  // The count keeps two digits at most: "a12b3" becomes "12". Shops are numbered from 1 for the
  // reader but filed from 0, so index 0 is shown as shop 1.
  return (
    <LoginPage login={login} top={<StepRow login={login} number={3} title={newAccount} />} foot={foot}>
      <h1 className={styles.heading}>{t.welcome}</h1>
      <p className={styles.explained}>{t.numberWithoutShop}</p>
      <div className={styles.form}>
        <div ref={placeOf('owner')} className={styles.place}>
          <V2Field
            label={t.yourName}
            note="*"
            autoComplete="name"
            error={form.missingName === 'owner' ? t.namesNeeded : undefined}
            testId="v2-khata-naam"
            value={form.ownerName}
            onChange={form.setOwnerName}
          />
        </div>
        <div ref={placeOf('firm')} className={styles.place}>
          <V2Field
            label={t.firmName}
            note="*"
            autoComplete="organization"
            error={form.missingName === 'firm' ? t.namesNeeded : undefined}
            testId="v2-khata-firm"
            value={form.firmName}
            onChange={form.setFirmName}
          />
        </div>
        <div ref={placeOf('count')} className={styles.place}>
          <V2Field
            label={shop.howManyShops}
            note="*"
            hint={shop.oneToTwenty}
            keyboard="numeric"
            filter={(text) => text.replace(/\D/g, '').slice(0, 2)}
            disabled={busy}
            error={form.countError && shopListText(shop, form.countError)}
            testId="v2-khata-dukaan-ginti"
            value={form.shopCount}
            onChange={form.gintiBadli}
          />
        </div>
        {form.shops.map(({ name, error }, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a shop is known by its place in the list
          <div key={index} ref={placeOf(index)} className={styles.place}>
            <V2Field
              label={t.shopNameOf(index + 1)}
              note="*"
              disabled={busy}
              error={error && shopListText(shop, error)}
              testId={`v2-khata-dukaan-${index + 1}`}
              value={name}
              onChange={(typed) => form.setShopName(index, typed)}
            />
          </div>
        ))}
        <div ref={placeOf('place')} className={`${styles.form} ${styles.place}`}>
          <PlaceFields login={login} form={form} />
        </div>
        <div ref={placeOf('consent')} className={styles.place}>
          <CheckRow checked={form.consent} onChange={form.setConsent} testId="v2-sahmati">
            {t.acceptTerms}
          </CheckRow>
        </div>
      </div>
    </LoginPage>
  )
})
