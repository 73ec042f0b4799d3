/*
 * Lets the user pick a state and then one of its cities, each from a sheet, and puts both into the
 * account form. The form keeps the values of the lists themselves; the names in the user's
 * language are looked up only to be shown and searched, so a change of language doesn't touch what
 * was chosen. The city's sheet is filled from the chosen state, which is why the state has to come
 * first.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { accountTexts } from '#data/people/account/texts/index.ts'
import { type PlaceNames, placeNames, searchNamed } from '#data/people/places/placeNames.ts'
import { v2RajyaKhojo, v2ZilaKhojo } from '#data/people/places/searchPlaces.ts'
import { type V2Rajya, V2RajyaSuchi } from '#data/people/places/V2RajyaSuchi.ts'
import { shopTexts } from '#data/people/shops/texts/index.ts'
import { V2Field } from '#kit/controls/Field.tsx'
import { PickField } from '#kit/controls/PickField.tsx'
import { showV2SuchiSheet } from '#kit/pick/showV2SuchiSheet.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { NewAccountState } from './NewAccountState.ts'
import type { V2LoginState } from './V2LoginState.ts'

/** State, then city: from the lists, or typed when the city isn't there. */
export const PlaceFields = observer(function PlaceFields(props: { login: V2LoginState; form: NewAccountState }) {
  const { login, form } = props
  const t = useTexts(accountTexts)
  const shop = useTexts(shopTexts)
  const common = useTexts(commonTexts)
  const { language } = useApp().get(Bhasha)
  const [names, setNames] = useState<PlaceNames>({})
  // `void` keeps the promise from being returned, since React would take it for the clean-up
  // function.
  useEffect(() => void placeNames(language).then(setNames), [language])
  // Hindi comes with the state itself. Other languages go by its code and show the English name
  // until theirs is loaded.
  const nameOf = ({ code, hi, en }: V2Rajya) => (language === 'hi' ? hi : (names.rajya?.[code] ?? en))
  const zilaNaam = (zila: string) => names.zile?.[zila] ?? zila
  const { rajya } = form

  const rajyaChuno = async () => {
    // A list that can't be fetched becomes undefined and ends in a message at the login, not in an
    // unhandled rejection.
    const states = await V2RajyaSuchi.lao().catch(() => undefined)
    if (!states) return login.end(common.noInternet)
    const picked = await showV2SuchiSheet({
      title: shop.state,
      items: states,
      filter: searchNamed(nameOf, v2RajyaKhojo),
      label: nameOf,
      upNaam: names.zile && (({ en }) => en),
      keyOf: ({ code }) => `v2-rajya-${code}`,
      // Compared by code, so the mark doesn't depend on both being the same object.
      isSelected: ({ code }) => code === rajya?.code,
    })
    // A sheet closed without a choice leaves the form as it was.
    if (picked?.item) form.chooseRajya(picked.item)
  }
  const shaharChuno = async (zile: readonly string[]) => {
    const picked = await showV2SuchiSheet({
      title: shop.city,
      items: zile,
      filter: searchNamed(zilaNaam, v2ZilaKhojo),
      label: zilaNaam,
      upNaam: names.zile && ((name) => name),
      keyOf: (name) => `v2-zila-${name}`,
      isSelected: (name) => name === form.shahar,
      anya: common.otherTypeIt,
    })
    // Unlike with the state, an answer without an item counts here: it means that the city will be
    // typed, and `chooseCity(undefined)` opens the text field. Testing `picked.item` would lose
    // that choice.
    if (picked) form.chooseCity(picked.item)
  }
  // Both fields lose their tap while a request runs, and the city also has none until a state
  // gives it a list.
  return (
    <>
      <PickField
        label={shop.state}
        note="*"
        hint={t.chooseState}
        value={rajya && nameOf(rajya)}
        testId="v2-khata-rajya"
        onTap={login.busy ? undefined : rajyaChuno}
      />
      <PickField
        label={shop.city}
        note="*"
        hint={rajya ? t.chooseCity : t.chooseStateFirst}
        value={form.typesCity ? common.otherTypeIt : form.shahar && zilaNaam(form.shahar)}
        testId="v2-khata-shahar"
        onTap={login.busy || !rajya ? undefined : () => shaharChuno(rajya.zile)}
      />
      {form.typesCity && (
        <V2Field
          label={t.typeCityName}
          autoFocus
          testId="v2-khata-shahar-khud"
          value={form.typedCity}
          onChange={form.setTypedCity}
        />
      )}
    </>
  )
})
