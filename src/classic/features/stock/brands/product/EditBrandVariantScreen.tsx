import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import type { BrandVariantEditModel } from '#classic/data/stock/brands/BrandVariantEditModel.ts'
import { labelNews } from '#classic/data/stock/products/LabelPhotos.ts'
import type { Product } from '#classic/data/stock/products/Product.ts'
import { ProductProvider } from '#classic/data/stock/products/ProductProvider.ts'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { LabelTile } from '#classic/kit/photos/LabelTile.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import type { LabelFace } from '#data/stock/stock/verifyProduct.ts'
import { Button } from '#kit/controls/Button.tsx'
import { CustomTextField, type FieldProps } from '#kit/controls/Field.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { SwitchRow } from '#kit/controls/SwitchRow.tsx'
import { SureButton, SureFields, SureRow } from '#kit/forms/SureForm.tsx'
import { CancelledIcon, CheckCircleIcon, ReceiptIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Page } from '#kit/layout/Page.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { TopBar } from '#kit/layout/TopBar.tsx'
import { pickLabelPhoto } from '#kit/photos/pickLabelPhoto.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useApp } from '#l10n/useApp.ts'
import { Choice } from './Choice.tsx'
import { type EditField, EditVariantState } from './EditVariantState.ts'
import { ImageBox } from './ImageBox.tsx'
import styles from './product.module.css'

type Props = ScreenProps<{ readonly model: BrandVariantEditModel; readonly product: Product }, true>

/** Changes one product of the firm. */
export default observer(function EditBrandVariantScreen({ model, product, close }: Props) {
  const app = useApp()
  const [state] = useState(() => new EditVariantState(app, model, product))
  const { choices, saving, isLegacy } = state
  useEffect(() => {
    void choices.load()
    void state.sizes.load()
    return choices.stop
  }, [choices, state])
  useEffect(() => {
    if (!isLegacy) return
    SnackbarHelper.showWarning(
      '⚠️ Legacy Product: Category and size cannot be changed. Other fields can be edited.',
      6000,
    )
  }, [isLegacy])
  const save = async () => {
    const name = await state.save()
    if (!name) return
    await app.get(ProductProvider).refreshProducts()
    close(true)
    SnackbarHelper.showSuccess(`Product "${name}" updated successfully`)
  }
  return (
    <Page
      look="older"
      pad="16px"
      testId="edit-variant"
      top={
        <TopBar
          look="older"
          title="Edit Brand Variant"
          subtitle={model.brandName}
          onBack={() => close()}
          actions={saving.state === 'saving' && <Ring size={20} />}
        />
      }
    >
      <LoadView of={choices} failed="Error loading categories" saysWhy retry="Retry">
        {() => (
          <div className={styles.form}>
            <SureFields of={saving}>
              <Information state={state} />
              <Photos state={state} />
              <Details state={state} size={model.size} categoryId={model.categoryId} />
              <Card pad={16}>
                <h2 className={styles.title}>Pricing</h2>
                <Typed state={state} field="sellingPrice" label="Selling Price ₹" hint="1400.00" isAmount />
                <SideBySide>
                  <Typed state={state} field="buyingPrice" label="Buy ₹" hint="1200.00" isAmount />
                  <Typed state={state} field="governmentDuty" label="Duty ₹ (opt)" hint="0.00" isAmount />
                </SideBySide>
              </Card>
              <Additional state={state} />
            </SureFields>
            <SureRow>
              <Button
                kind="outlined"
                look="older"
                label="Cancel"
                minHeight={54}
                testId="edit-cancel"
                onTap={saving.state === 'saving' ? undefined : () => close()}
              />
              <SureButton
                look="older"
                of={saving}
                label="Save Changes"
                wrong={state.wrong}
                refused={({ mayHaveArrived, message }) =>
                  mayHaveArrived ? `Error saving product\n${message}` : undefined
                }
                testId="edit-save"
                errorTestId="edit-error"
                onSave={save}
              />
            </SureRow>
          </div>
        )}
      </LoadView>
    </Page>
  )
})

interface Of {
  state: EditVariantState
}

interface TypedProps extends Of, Pick<FieldProps, 'label' | 'hint' | 'lines'> {
  field: EditField
  isAmount?: boolean
}

const Typed = observer(function Typed({ state, field, isAmount, ...shown }: TypedProps) {
  return (
    <CustomTextField
      {...shown}
      {...(isAmount && { keyboard: 'decimal', filter: 'decimal2' })}
      value={state.typed[field]}
      error={state.errors[field]}
      testId={`edit-${field}`}
      onChange={(text) => state.change({ [field]: text })}
    />
  )
})

const Information = observer(function Information({ state }: Of) {
  return (
    <Card pad={16}>
      <h2 className={styles.title}>Brand Information</h2>
      <Typed state={state} field="brandName" label="Brand Name" hint="Enter brand name" />
      <Typed state={state} field="description" label="Description" hint="Describe the variant" lines={2} />
      <ImageBox
        picked={state.image}
        url={state.imageUrl}
        hint="Tap to change image"
        disabled={state.saving.locked}
        testId="edit-image"
        onChange={state.setImage}
      />
    </Card>
  )
})

const Photos = observer(function Photos({ state }: Of) {
  const { labels, typed, saving } = state
  const { mrp } = labels
  const price = Number(typed.sellingPrice) || 0
  const printed = Math.round(mrp)
  return (
    <Card pad={16}>
      <h2 className={styles.title}>Brand Photos</h2>
      <p className={styles.soft}>
        Photograph the Front + Back labels. They appear in inventory, Manual Purchase, and Smart Sale review. Back photo
        also reads the printed M.R.P.
      </p>
      <div className={styles.labels}>
        <Label state={state} face="front" />
        <Label state={state} face="back" />
      </div>
      {mrp > 0 &&
        (Math.abs(mrp - price) > 0.5 ? (
          <Strip
            tone="warn"
            icon={<ReceiptIcon aria-hidden="true" />}
            action={`Use ₹${printed}`}
            testId="edit-use-mrp"
            onTap={saving.locked ? undefined : () => state.change({ sellingPrice: String(printed) })}
          >
            Back-photo M.R.P. ₹{printed}
            {price > 0 && ` · current ₹${typed.sellingPrice}`}
          </Strip>
        ) : (
          <Strip tone="good" icon={<CheckCircleIcon aria-hidden="true" />}>
            Back-photo M.R.P. ₹{printed} matches Selling Price.
          </Strip>
        ))}
    </Card>
  )
})

const Label = observer(function Label({ state, face }: Of & { face: LabelFace }) {
  const app = useApp()
  const { labels, saving } = state
  const { url, isVerified, isSending } = labels[face]
  const name = face === 'front' ? 'Front' : 'Back'
  const take = async () => {
    if (saving.locked) return
    const answer = await labels.take(face, app.get(ShopSelectionProvider).selectedShop?.id, pickLabelPhoto)
    if (!answer) return
    const { isError, text } = labelNews(app, face, answer)
    SnackbarHelper[isError ? 'showError' : 'showInfo'](text)
    const read = answer.data?.canonicalName.trim()
    if (face === 'front' && read) await offerName(state, read)
  }
  const again = isVerified ? 'Verified · tap to retake' : 'Tap to retake'
  return (
    <LabelTile
      name={name}
      of={{ url, isVerified, isSending }}
      caption={url ? again : `Tap to add ${name} photo`}
      testId={`edit-label-${face}`}
      onTap={take}
    />
  )
})

async function offerName(state: EditVariantState, read: string): Promise<void> {
  const current = state.typed.brandName.trim()
  if (read.toLowerCase() === current.toLowerCase()) return
  const isWanted = await confirm({
    title: 'Update brand name?',
    text: `Front-photo verifier read:\n${read}\n\nCurrent brand name:\n${current}`,
    yes: 'Use verified name',
    no: 'Keep current',
    yesTestId: 'edit-use-name',
  })
  if (isWanted && !state.saving.locked) state.change({ brandName: read })
}

interface DetailsProps extends Of {
  /** As the product has them. */
  size: string
  categoryId: string
}

const Details = observer(function Details({ state, size, categoryId }: DetailsProps) {
  const { choices, saving, isLegacy, sizes, offeredSize } = state
  const { categories = [], subcategories = [] } = choices.value ?? {}
  const options = (all: readonly { readonly id: string; readonly name: string }[]) =>
    all.map(({ id, name }) => ({ value: id, label: name }))
  const hasSizes = Boolean(sizes.value?.length)
  return (
    <Card pad={16}>
      <h2 className={styles.title}>Variant Details</h2>
      {isLegacy ? (
        <>
          <Strip tone="warn">This product uses legacy categories. Category and size are read-only.</Strip>
          <CustomTextField
            label="Category"
            hint="Legacy category"
            value={`Legacy Category (${categoryId})`}
            disabled
            testId="edit-legacy-category"
          />
          <CustomTextField label="Size" hint="Legacy size" value={size} disabled testId="edit-legacy-size" />
        </>
      ) : (
        <>
          <SideBySide>
            <Choice
              label="Category"
              hint="Select category"
              options={options(categories)}
              value={state.categoryId}
              disabled={saving.locked}
              testId="edit-category"
              onPick={state.pickCategory}
            />
            <Choice
              label="Subcategory"
              hint={subcategories.length > 0 ? 'Select subcategory (Optional)' : 'No subcategories available'}
              options={options(subcategories)}
              value={state.subcategoryId}
              disabled={saving.locked}
              testId="edit-subcategory"
              onPick={state.pickSubcategory}
            />
          </SideBySide>
          <Choice
            label="Size"
            hint={hasSizes ? 'Select size' : state.categoryId ? 'Loading sizes...' : 'Select category first'}
            options={sizes.value?.map((one) => ({ value: one, label: one })) ?? []}
            value={offeredSize}
            disabled={saving.locked}
            error={state.errors.size}
            testId="edit-size"
            onPick={state.pickSize}
          />
        </>
      )}
    </Card>
  )
})

const Additional = observer(function Additional({ state }: Of) {
  const { isActive, saving } = state
  const Icon = isActive ? CheckCircleIcon : CancelledIcon
  return (
    <Card pad={16}>
      <h2 className={styles.title}>Additional Information</h2>
      <SideBySide>
        <Typed state={state} field="barcode" label="Barcode" hint="1234567890123" />
        {/* No call of the server takes it: whoever typed it would lose it. */}
        <CustomTextField label="HSN Code" hint="22081010" value="" disabled testId="edit-hsn" />
      </SideBySide>
      <SwitchRow
        icon={<Icon className={isActive ? styles.good : styles.bad} aria-hidden="true" />}
        label={isActive ? 'Active' : 'Inactive'}
        isOn={isActive}
        disabled={saving.locked}
        testId="edit-active"
        onChange={state.setActive}
      />
    </Card>
  )
})
