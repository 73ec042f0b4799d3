import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { ProductProvider } from '#classic/data/stock/products/ProductProvider.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { Button } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { SwitchRow } from '#kit/controls/SwitchRow.tsx'
import { SureButton, SureFields } from '#kit/forms/SureForm.tsx'
import { AddIcon, CheckCircleIcon, CloseIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Page } from '#kit/layout/Page.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { CustomAppBar } from '#kit/layout/TopBar.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useWhileOpen } from '#kit/stack/useLayer.ts'
import { StillRows, useIsStill } from '#kit/touch/StillRows.tsx'
import { useApp } from '#l10n/useApp.ts'
import { Choice } from './Choice.tsx'
import { CustomBrandState, type VariantForm } from './CustomBrandState.ts'
import { ImageBox } from './ImageBox.tsx'
import styles from './product.module.css'

/** Letters of every language, digits, blanks and a few marks. */
const plainWords = (text: string): string => text.replace(/[^\p{L}\p{M}\p{N}\s\-_.,]/gu, '')

/** Creates a brand that the catalogue lacks. */
export default observer(function CustomBrandFormScreen({ close }: ScreenProps<object, true>) {
  const app = useApp()
  const [state] = useState(() => new CustomBrandState(app))
  const { metadata, saving } = state
  useEffect(() => {
    void metadata.load()
    return metadata.stop
  }, [metadata])
  useWhileOpen(state.start)
  const save = async () => {
    if ((await state.save()) !== 'saved') return
    SnackbarHelper.showSuccess('Custom brand created successfully')
    await app.get(ProductProvider).refreshProducts()
    close(true)
  }
  return (
    <Page
      look="older"
      pad="16px"
      testId="custom-brand"
      top={<CustomAppBar title="Add Custom Brand" onBack={() => close()} />}
    >
      <LoadView of={metadata} failed="Failed to load categories" saysWhy retry="Retry">
        {() => (
          <div className={styles.form}>
            <SureFields of={saving}>
              <Details state={state} />
              <Categories state={state} />
              <Variants state={state} />
              <Card pad={16}>
                <h2 className={styles.title}>Status</h2>
                <SwitchRow
                  icon={<CheckCircleIcon className={styles.good} aria-hidden="true" />}
                  label="Active"
                  isOn
                  disabled
                  onChange={() => {}}
                />
              </Card>
            </SureFields>
            <SureButton
              look="older"
              of={saving}
              label="Create Custom Brand"
              wrong={state.hasTried && !state.isWhole ? 'Fill in what is marked above' : ''}
              refused={({ mayHaveArrived, errors, message }) =>
                mayHaveArrived ? String(errors?.raw_error ?? message ?? 'Failed to create custom brand') : undefined
              }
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

interface Of {
  state: CustomBrandState
}

const Details = observer(function Details({ state }: Of) {
  const { name, description, image, hasTried, saving, change } = state
  return (
    <Card pad={16}>
      <h2 className={styles.title}>Brand Details</h2>
      <ImageBox
        picked={image}
        hint="Tap to add brand image"
        disabled={saving.locked}
        testId="custom-image"
        onChange={(photo) => change({ image: photo })}
      />
      <CustomTextField
        label="Brand Name"
        value={name}
        filter={plainWords}
        error={hasTried && !name.trim() ? 'Brand name is required' : undefined}
        testId="custom-name"
        onChange={(text) => change({ name: text })}
      />
      <CustomTextField
        label="Description"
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
  const { categories, subcategories, categoryId, subcategoryId, hasTried, saving } = state
  const options = (all: readonly { readonly id: string; readonly name: string }[]) =>
    all.map(({ id, name }) => ({ value: id, label: name }))
  return (
    <Card pad={16}>
      <h2 className={styles.title}>Category</h2>
      <Choice
        label="Select Category"
        hint={categories.length > 0 ? 'Select Category' : 'No categories available'}
        options={options(categories)}
        value={categoryId}
        disabled={saving.locked}
        error={hasTried && !categoryId ? 'Please select a category' : undefined}
        testId="custom-category"
        onPick={state.pickCategory}
      />
      <Choice
        label="Select Subcategory (Optional)"
        hint="Select Subcategory (Optional)"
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
  const { variants } = state
  return (
    <Card pad={16}>
      <h2 className={styles.title}>
        Variants
        <Button
          kind="text"
          look="older"
          icon={<AddIcon aria-hidden="true" />}
          label="Add"
          testId="custom-add"
          onTap={state.addVariant}
        />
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
  const { hasTried, saving, variants } = state
  const isStill = useIsStill()
  const sizes = state.sizesFor(variant)
  const field = (name: 'duty' | 'cost' | 'price', label: string) => (
    <CustomTextField
      label={label}
      keyboard="decimal"
      filter="decimal2"
      value={variant[name]}
      error={hasTried ? variant.problemOf(name) : undefined}
      testId={`custom-${name}-${number}`}
      onChange={(text) => variant.change({ [name]: text })}
    />
  )
  return (
    <section className={styles.variant} data-testid={`custom-variant-${number}`}>
      <h3>
        Variant {number}
        {variants.length > 1 && (
          <IconButton
            label={`Remove variant ${number}`}
            icon={<CloseIcon width={20} height={20} aria-hidden="true" />}
            tone="var(--error)"
            testId={`custom-remove-${number}`}
            onTap={isStill ? () => state.removeVariant(variant) : undefined}
          />
        )}
      </h3>
      <SideBySide min={120}>
        <Choice
          label="Size"
          hint="Size"
          options={sizes.map((size) => ({ value: size, label: size }))}
          value={variant.size}
          disabled={saving.locked}
          error={hasTried && !variant.size ? 'Required' : undefined}
          testId={`custom-size-${number}`}
          onPick={(size) => variant.change({ size })}
        />
        {field('duty', 'Duty ₹ (opt)')}
        {field('cost', 'Cost ₹')}
        {field('price', 'Sell ₹')}
      </SideBySide>
    </section>
  )
})
