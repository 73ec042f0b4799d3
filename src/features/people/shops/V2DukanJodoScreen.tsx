/*
 * Draws the form for one more shop and closes with the new shop's id. A single AddShopState holds
 * the typed values, the check of the name and the request. Each field writes back through
 * `form.change`, which also clears the shown complaint. Saving goes from the button through
 * `create` to `form.create`, and the outcome is then read from `form.entry.saving`. The shops
 * already there are named above the button.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { shopTexts } from '#data/people/shops/texts/index.ts'
import { ChoiceField } from '#kit/controls/ChoiceField.tsx'
import { V2Field } from '#kit/controls/Field.tsx'
import { SureButton, SureFields } from '#kit/forms/SureForm.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { V2Page } from '#kit/layout/V2Page.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { snack } from '#kit/stack/snack.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { workTexts } from '#l10n/work/texts/index.ts'
import { AddShopState, DAY_HOURS, devanagariOrFallback, LICENSE_CHOICES } from './AddShopState.ts'
import styles from './V2DukanJodoScreen.module.css'

export default observer(function V2DukanJodoScreen({ close }: ScreenProps<object, string>) {
  const app = useApp()
  // `shops` may be empty at first; the line with their names is left out until there is at least
  // one.
  const { shops, ensureLoaded } = app.get(ShopSelectionProvider)
  // `void` drops the promise: React takes whatever an effect returns for its cleanup, and a
  // promise is not a function.
  useEffect(() => void ensureLoaded(), [ensureLoaded])
  // Passed as a function so that the state, and the entry inside it, is built once per mounting
  // and not again on every render.
  const [form] = useState(() => new AddShopState(app))
  const t = useTexts(shopTexts)
  const { yourShops } = useTexts(commonTexts)
  const { added } = useTexts(workTexts)
  // Labels the hours 4, 6 and 8; the choice 0 is shown as midnight instead.
  const { morningHour } = useTexts(dateTexts)
  // With a blank name `form.create` sends nothing, sets `wrong` for the button to show and answers
  // undefined.
  const create = async () => {
    const id = await form.create()
    // The saving state decides, not the id: anything but 'saved' leaves the form open with what
    // was typed, while a saved shop closes it even if no id came back.
    if (form.entry.saving.state !== 'saved') return
    // The new shop stands below the others, mostly out of view.
    snack(added(form.name.trim()), { tone: 'success' })
    close(id)
  }
  // When the server refuses, its own words are shown only if they hold a Devanagari character; an
  // English message gives way to `shopNotCreated`.
  return (
    <V2Page
      title={t.addShop}
      onBack={close}
      bottom={
        <PageFoot isPlain>
          {shops.length > 0 && (
            <p className={styles.owned} data-lines="2">
              {yourShops(shops.map(({ name }) => name).join(' · '))}
            </p>
          )}
          <SureButton
            of={form.entry.saving}
            label={t.createShop}
            wrong={form.wrong}
            refused={({ said }) => devanagariOrFallback(said, t.shopNotCreated)}
            testId="v2-dukan-banao"
            errorTestId="v2-dukan-galti"
            onSave={create}
          />
        </PageFoot>
      }
    >
      <SureFields of={form.entry}>
        <div className={styles.form}>
          <p className={styles.soft}>{t.shopsAreSeparate}</p>
          <V2Field
            autoFocus
            label={t.shopName}
            value={form.name}
            testId="v2-dukan-naam"
            onChange={(name) => form.change({ name })}
          />
          <V2Field
            label={t.location}
            value={form.address}
            testId="v2-dukan-pata"
            onChange={(address) => form.change({ address })}
          />
          <V2Field
            label={t.licenseNumber}
            note={t.canAddLater}
            hint={t.licenseExample}
            value={form.licenseNumber}
            enterKey="done"
            testId="v2-dukan-license"
            onChange={(licenseNumber) => form.change({ licenseNumber })}
          />
          <ChoiceField
            label={t.licenseType}
            value={form.licenseType}
            onPick={(licenseType) => form.change({ licenseType })}
            items={LICENSE_CHOICES.map((value) => ({
              value,
              label: value === 'aur' ? t.otherLicense : value,
              testId: `v2-prakar-${value === 'aur' ? 'और' : value}`,
            }))}
          />
          <ChoiceField
            label={t.dayChangesAt}
            value={form.dayHour}
            onPick={(dayHour) => form.change({ dayHour })}
            items={DAY_HOURS.map((value) => ({
              value,
              label: value === 0 ? t.midnight : morningHour(value),
              testId: `v2-din-${value}`,
            }))}
          />
          <section className={styles.info}>
            <h2>{t.onceCreated}</h2>
            <p>{t.groupExplained}</p>
            <p className={styles.soft}>{t.dailyAccountsWillOpen}</p>
          </section>
        </div>
      </SureFields>
    </V2Page>
  )
})
