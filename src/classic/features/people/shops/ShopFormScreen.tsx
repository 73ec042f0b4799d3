/*
 * Draws the form that makes a shop or changes the given one; whether `shop` is there decides the
 * titles, the switch and what follows a save. What is typed and what is wrong with it live in one
 * `ShopFormState`, which this observer follows. A save that succeeds shows a message and closes
 * the form, and a new shop then goes on to `setUpShop`.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { setUpShop } from '#classic/features/people/onboarding/screens.ts'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { Shop } from '#data/people/shops/Shop.ts'
import { CustomTextField, type FieldProps } from '#kit/controls/Field.tsx'
import { SwitchRow } from '#kit/controls/SwitchRow.tsx'
import { plainDigits } from '#kit/controls/typedText.ts'
import { SureFields } from '#kit/forms/SureForm.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { askToLeave } from '#kit/stack/askToLeave.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useBack } from '#kit/stack/useLayer.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { peopleTexts } from '../texts/index.ts'
import { type ShopField, ShopFormState } from './ShopFormState.ts'
import styles from './shops.module.css'

const SHOWN_MS = 2000

/**
 * Label, value and onChange are left out because `field` sets them itself.
 */
type Shown = Partial<Omit<FieldProps, 'label' | 'value' | 'onChange'>>

export default observer(function ShopFormScreen({ shop, close }: ScreenProps<{ shop?: Shop }>) {
  const t = useTexts(peopleTexts)
  const app = useApp()
  // The initializer runs once per mount, so the typed text outlives each render. A `shop` that
  // changes later isn't taken up.
  const [state] = useState(() => new ShopFormState(app, shop))
  const { typed, errors, saving, isActive } = state
  // The name ties a field together: 'phone' shows `typed.phone` and `errors.phone`, and its test
  // id is `shop-form-phone`. `more` is spread first, so it can't override the props that follow
  // it.
  const field = (name: ShopField, label: string, hint: string, more: Shown = {}) => (
    <CustomTextField
      {...more}
      label={label}
      hint={hint}
      value={typed[name]}
      error={errors[name]}
      testId={`shop-form-${name}`}
      onChange={(text) => state.change(name, text)}
    />
  )
  const leave = async () => {
    if (await askToLeave(app)) close()
  }
  // The layer's back and the page's own `onBack` share `leave`, so both ask before what is typed
  // is given up.
  useBack(leave)
  const save = async () => {
    // False means that a field is wrong or that the save isn't known to have succeeded. The form
    // then stays open with what was typed.
    if (!(await state.save())) return
    SnackbarHelper.showSuccess(shop ? t.shopUpdated : t.shopCreated, SHOWN_MS)
    close()
    // Only after the close, so that the question about the new shop doesn't lie over a form that
    // is done with.
    if (!shop) await setUpShop(app)
  }
  // A new shop hands its `entry` to the fields; a changed one has none and hands over `saving` and
  // `work` instead.
  return (
    <Page pad="16px" title={shop ? t.shopDetails : t.addNewShop} onBack={leave}>
      <div className={styles.form}>
        <SureFields {...(state.entry ? { of: state.entry } : { of: saving, work: state.work })}>
          {field('name', t.shopName, t.enterShopName, { autoCapitalize: 'words' })}
          {field('address', t.address, t.enterAddress, { lines: 2 })}
          {field('phone', t.phoneNumber, t.enterPhone, { keyboard: 'tel' })}
          {field('licenseNumber', t.licenseNumber, t.enterLicense, { autoCapitalize: 'characters' })}
          <h2>{t.location}</h2>
          <SideBySide>
            {field('latitude', t.latitude, '0.0', { filter: plainDigits })}
            {field('longitude', t.longitude, '0.0', { filter: plainDigits })}
          </SideBySide>
          {shop && (
            <SwitchRow
              label={t.shopState}
              sub={isActive ? t.shopIsOpen : t.shopIsClosed}
              isOn={isActive}
              testId="shop-form-active"
              onChange={state.setActive}
            />
          )}
        </SureFields>
        <SureButton
          of={saving}
          label={shop ? t.updateShop : t.createShop}
          testId="shop-form-save"
          errorTestId="shop-form-error"
          onSave={save}
        />
      </div>
    </Page>
  )
})
