/*
 * Shows the form for a new brand once its metadata has loaded, and saves it through a single state
 * object that lives as long as the page. The cards for details, categories and variants each get
 * that state, read what they show from it and write changes straight back, so they hold no copies
 * of their own. Missing or wrong fields are marked only after the first try to save. After a
 * success the products are refreshed before the page closes.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { ProductProvider } from '#data/stock/products/ProductProvider.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { SwitchRow } from '#kit/controls/SwitchRow.tsx'
import { SureFields } from '#kit/forms/SureForm.tsx'
import { AddIcon, CheckCircleIcon, CloseIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { StillRows, useIsStill } from '#kit/touch/StillRows.tsx'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { goodsKindName } from '#l10n/goods/goodsKindName.ts'
import { goodsKindTexts } from '#l10n/goods/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { brandTexts } from '../texts/index.ts'
import { Choice } from './Choice.tsx'
import { CustomBrandState, type VariantForm } from './CustomBrandState.ts'
import { ImageBox } from './ImageBox.tsx'
import styles from './product.module.css'

/** Letters of every language, digits, blanks and a few marks. */
const plainWords = (text: string): string => text.replace(/[^\p{L}\p{M}\p{N}\s\-_.,]/gu, '')

/** Creates a brand that the catalogue lacks. */
export default observer(function CustomBrandFormScreen({ close }: ScreenProps<object, true>) {
  const t = useTexts(brandTexts)
  const older = useTexts(olderTexts)
  const common = useTexts(commonTexts)
  const app = useApp()
  // Built by a function, so it is made once and not at each render; a new one would lose what has
  // been typed.
  const [state] = useState(() => new CustomBrandState(app))
  const { metadata, saving } = state
  // Loads when the page opens; stop is returned as the cleanup and runs when the page goes.
  useEffect(() => {
    void metadata.load()
    return metadata.stop
  }, [metadata])
  const save = async () => {
    // With any other end the page stays open with all that was typed, and the button below tells
    // what went wrong.
    if ((await state.save()) !== 'saved') return
    SnackbarHelper.showSuccess(t.customCreated)
    // Awaited before closing, so that whoever gets the true below finds the refresh done.
    await app.get(ProductProvider).refreshProducts()
    close(true)
  }
  // The status switch is fixed: it is on, disabled, and its onChange does nothing. The hint about
  // marked fields needs a first try and a form that isn't whole, and it stays away while saving is
  // locked.
  return (
    <Page pad="16px" testId="custom-brand" title={t.addCustom} onBack={close}>
      <LoadView of={metadata} failed={t.categoriesNotLoaded} saysWhy retry={common.retry}>
        {() => (
          <div className={styles.form}>
            <SureFields of={state.entry}>
              <Details state={state} />
              <Categories state={state} />
              <Variants state={state} />
              <Card pad={16}>
                <h2 className={styles.title}>{older.status}</h2>
                <SwitchRow
                  icon={<CheckCircleIcon className={styles.good} />}
                  label={older.active}
                  isOn
                  disabled
                  onChange={() => {}}
                />
              </Card>
            </SureFields>
            <SureButton
              of={saving}
              label={t.createCustom}
              wrong={state.hasTried && !saving.locked && !state.isWhole ? t.fillMarked : ''}
              failed={t.customNotCreated}
              testId="custom-save"
              errorTestId="custom-error"
              onSave={save}
            />
          </div>
        )}
      </LoadView>
    </Page>
  )
})

/**
 * The parts take the whole state rather than single values, so each observer follows just the
 * fields that it reads.
 */
interface Of {
  state: CustomBrandState
}

const Details = observer(function Details({ state }: Of) {
  const t = useTexts(brandTexts)
  // change is called here without its state, so it has to stay bound to it; the same goes for
  // pickCategory and addVariant, which are handed on bare below.
  const { name, description, image, hasTried, saving, change } = state
  // A name of blanks alone counts as none, because it is trimmed for the check. The field itself
  // keeps the blanks. The description is free to stay empty and has no error.
  return (
    <Card pad={16}>
      <h2 className={styles.title}>{t.brandDetails}</h2>
      <ImageBox
        picked={image}
        hint={t.addImage}
        disabled={saving.locked}
        testId="custom-image"
        onChange={(photo) => change({ image: photo })}
      />
      <CustomTextField
        label={t.brandName}
        value={name}
        filter={plainWords}
        error={hasTried && !name.trim() ? t.nameRequired : undefined}
        testId="custom-name"
        onChange={(text) => change({ name: text })}
      />
      <CustomTextField
        label={t.description}
        value={description}
        filter={plainWords}
        lines={4}
        testId="custom-description"
        onChange={(text) => change({ description: text })}
      />
    </Card>
  )
})

const Categories = observer(function Categories({ state }: Of) {
  const t = useTexts(brandTexts)
  const older = useTexts(olderTexts)
  const { categories, subcategories, categoryId, subcategoryId, hasTried, saving } = state
  const kinds = useTexts(goodsKindTexts)
  // The id is what gets stored; the translated name is only shown.
  const options = (all: readonly { readonly id: string; readonly name: string }[]) =>
    all.map(({ id, name }) => ({ value: id, label: goodsKindName(kinds, name) }))
  // Without categories the hint says so, and the field can't be opened since it has no options.
  // The subcategory may be left out, so it is never marked as wrong.
  return (
    <Card pad={16}>
      <h2 className={styles.title}>{older.category}</h2>
      <Choice
        label={t.selectCategory}
        hint={categories.length > 0 ? t.selectCategory : t.noCategories}
        options={options(categories)}
        value={categoryId}
        disabled={saving.locked}
        error={hasTried && !categoryId ? t.categoryNeeded : undefined}
        testId="custom-category"
        onPick={state.pickCategory}
      />
      <Choice
        label={t.selectSubcategoryOptional}
        hint={t.selectSubcategoryOptional}
        options={options(subcategories)}
        value={subcategoryId}
        disabled={saving.locked}
        testId="custom-subcategory"
        onPick={(id) => state.change({ subcategoryId: id })}
      />
    </Card>
  )
})

const Variants = observer(function Variants({ state }: Of) {
  const t = useTexts(brandTexts)
  const common = useTexts(commonTexts)
  const { variants } = state
  // Rows are known by their position. When the second of three goes, the third takes over its key
  // and its number; that does no harm, as the typed text is in the variant and not in the row.
  return (
    <Card pad={16}>
      <h2 className={styles.title}>
        {t.variantsTitle}
        <CustomButton kind="text" icon={<AddIcon />} label={common.add} testId="custom-add" onTap={state.addVariant} />
      </h2>
      <StillRows ids={variants.map((_, at) => String(at))}>
        {variants.map((variant, at) => (
          <Variant
            // biome-ignore lint/suspicious/noArrayIndexKey: what is typed lies in the variant itself
            key={at}
            state={state}
            variant={variant}
            number={at + 1}
          />
        ))}
      </StillRows>
    </Card>
  )
})

const Variant = observer(function Variant({ state, variant, number }: Of & { variant: VariantForm; number: number }) {
  const t = useTexts(brandTexts)
  const older = useTexts(olderTexts)
  const { hasTried, saving, variants } = state
  // While the rows aren't still, the remove button has no action, so a quick second tap can't
  // remove the variant that has moved into its place.
  const isStill = useIsStill()
  // Asked for each variant by itself, since the sizes on offer depend on which one it is.
  const sizes = state.sizesFor(variant)
  const problems = { required: older.required, invalid: t.invalid }
  // Before the first try to save this gives undefined for every field, so an untouched form shows
  // no errors.
  const problemOf = (name: 'duty' | 'cost' | 'price') => {
    const problem = hasTried && variant.problemOf(name)
    return problem ? problems[problem] : undefined
  }
  // A plain function that returns the field, not a component: a component defined in here would be
  // a new type at each render, and the field would lose its focus while someone types. The name
  // serves as key for value, problem and change alike, so typing in 'cost' of the second variant
  // changes only its cost, under the test id custom-cost-2.
  const field = (name: 'duty' | 'cost' | 'price', label: string) => (
    <CustomTextField
      label={label}
      keyboard="decimal"
      filter="decimal2"
      value={variant[name]}
      error={problemOf(name)}
      testId={`custom-${name}-${number}`}
      onChange={(text) => variant.change({ [name]: text })}
    />
  )
  // The last variant left has no remove button, so the form can't get down to none by way of it.
  // Size is marked when it is missing after a try, while duty, cost and price take their errors
  // from the variant's own check.
  return (
    <section className={styles.variant} data-testid={`custom-variant-${number}`}>
      <h3>
        {t.variant(number)}
        {variants.length > 1 && (
          <IconButton
            label={t.removeVariant(number)}
            icon={<CloseIcon width={20} />}
            tone="var(--error)"
            testId={`custom-remove-${number}`}
            onTap={isStill ? () => state.removeVariant(variant) : undefined}
          />
        )}
      </h3>
      <SideBySide min={120}>
        <Choice
          label={older.size}
          hint={older.size}
          options={sizes.map((size) => ({ value: size, label: sizeLabel(size) }))}
          value={variant.size}
          disabled={saving.locked}
          error={hasTried && !variant.size ? older.required : undefined}
          testId={`custom-size-${number}`}
          onPick={(size) => variant.change({ size })}
        />
        {field('duty', t.dutyOptional)}
        {field('cost', t.cost)}
        {field('price', t.sell)}
      </SideBySide>
    </section>
  )
})
