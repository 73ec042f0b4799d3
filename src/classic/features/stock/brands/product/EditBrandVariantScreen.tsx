/*
 * Shows the form that changes one product and saves it. The screen makes a single
 * EditVariantState, loads its choices and sizes, and passes it to the cards, which read from it
 * and write back through its methods. What is typed or picked goes out only with the save button,
 * while a label photo is taken and answered on its own and can then suggest a name or a price for
 * the form. After a save the products are refreshed, the screen closes and a message names the
 * product.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { LabelTile } from '#classic/kit/photos/LabelTile.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { formatExactRupees, rupeesToType } from '#core/money/rupees.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import type { BrandVariantEditModel } from '#data/stock/brands/BrandVariantEditModel.ts'
import { labelNews } from '#data/stock/products/LabelPhotos.ts'
import type { Product } from '#data/stock/products/Product.ts'
import { ProductProvider } from '#data/stock/products/ProductProvider.ts'
import type { LabelFace } from '#data/stock/products/verifyProduct.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField, type FieldProps } from '#kit/controls/Field.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { SwitchRow } from '#kit/controls/SwitchRow.tsx'
import { SureFields, SureRow } from '#kit/forms/SureForm.tsx'
import { CancelledIcon, CheckCircleIcon, ReceiptIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { TopBar } from '#kit/layout/TopBar.tsx'
import { pickLabelPhoto } from '#kit/photos/pickLabelPhoto.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { goodsKindName } from '#l10n/goods/goodsKindName.ts'
import { goodsKindTexts } from '#l10n/goods/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { brandTexts } from '../texts/index.ts'
import { Choice } from './Choice.tsx'
import { type EditField, EditVariantState } from './EditVariantState.ts'
import { ImageBox } from './ImageBox.tsx'
import styles from './product.module.css'

type Props = ScreenProps<{ readonly model: BrandVariantEditModel; readonly product: Product }, true>

/** Changes one product of the firm. */
export default observer(function EditBrandVariantScreen({ model, product, close }: Props) {
  const t = useTexts(brandTexts)
  const common = useTexts(commonTexts)
  const app = useApp()
  // The initializer runs once, so a later model or product in the props doesn't reach a form that
  // is already open.
  const [state] = useState(() => new EditVariantState(app, model, product))
  const { choices, saving, isLegacy } = state
  // Both start together: these sizes belong to the product's present category, and pickCategory
  // loads the list of another one itself.
  useEffect(() => {
    void choices.load()
    void state.sizes.load()
    return choices.stop
  }, [choices, state])
  // isLegacy is false until the categories are there, as only they can tell; the warning therefore
  // comes once the load ends, not on opening.
  useEffect(() => {
    if (!isLegacy) return
    SnackbarHelper.showWarning(t.legacyProduct, 6000)
  }, [isLegacy, t])
  // A save that fails a check or doesn't end as saved gives no name, and the screen stays open
  // with what was typed. Otherwise the products are refreshed before the screen closes, and the
  // message comes last. The name is brand and size, say "Blue Barrel - 750 ml".
  const save = async () => {
    const name = await state.save()
    if (!name) return
    await app.get(ProductProvider).refreshProducts()
    close(true)
    SnackbarHelper.showSuccess(t.productUpdated(name))
  }
  // Cancel loses its onTap while the save runs. wrong is empty until the first try, then holds the
  // reason why nothing was sent. refused gives a text of its own only when the change may have
  // arrived in spite of the refusal.
  return (
    <Page
      pad="16px"
      testId="edit-variant"
      top={
        <TopBar
          look="older"
          title={t.editVariant}
          subtitle={model.brandName}
          onBack={close}
          actions={saving.state === 'saving' && <Ring size={20} />}
        />
      }
    >
      <LoadView of={choices} failed={t.categoriesFailed} saysWhy retry={common.retry}>
        {() => (
          <div className={styles.form}>
            <SureFields of={saving} work={state.work}>
              <Information state={state} />
              <Photos state={state} />
              <Details state={state} size={model.size} categoryId={model.categoryId} />
              <Card pad={16}>
                <h2 className={styles.title}>{t.pricing}</h2>
                <Typed state={state} field="sellingPrice" label={t.sellingPrice} hint="1400.00" isAmount />
                <SideBySide>
                  <Typed state={state} field="buyingPrice" label={t.buy} hint="1200.00" isAmount />
                  <Typed state={state} field="governmentDuty" label={t.dutyOptional} hint="0.00" isAmount />
                </SideBySide>
              </Card>
              <Additional state={state} />
            </SureFields>
            <SureRow>
              <CustomButton
                kind="outlined"
                label={common.cancel}
                minHeight={54}
                testId="edit-cancel"
                onTap={saving.state === 'saving' ? undefined : () => close()}
              />
              <SureButton
                of={saving}
                label={t.saveChanges}
                wrong={state.wrong}
                refused={(refusal) =>
                  refusal.mayHaveArrived ? t.notSaved(failureText(app.get(Bhasha), refusal)) : undefined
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

/**
 * Binds one text of the form by its name. change replaces the whole typed object, with only this
 * field different, and errors is empty until the first save. Without isAmount the spread adds no
 * props.
 */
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

/**
 * setImage clears the old address as it takes the picked picture, so the box gets one or the
 * other, not both.
 */
const Information = observer(function Information({ state }: Of) {
  const t = useTexts(brandTexts)
  return (
    <Card pad={16}>
      <h2 className={styles.title}>{t.brandInformation}</h2>
      <Typed state={state} field="brandName" label={t.brandName} hint={t.enterBrandName} />
      <Typed state={state} field="description" label={t.description} hint={t.describe} lines={2} />
      <ImageBox
        picked={state.image}
        url={state.imageUrl}
        hint={t.changeImage}
        disabled={state.saving.locked}
        testId="edit-image"
        onChange={state.setImage}
      />
    </Card>
  )
})

/**
 * Compares the price printed on the label with the typed one and offers to take it over. That only
 * fills the field: the product gets it with the next save.
 */
const Photos = observer(function Photos({ state }: Of) {
  const t = useTexts(brandTexts)
  const { labels, typed, saving } = state
  // Compared with 0 below, not used as a condition itself, since React would print a bare 0.
  const { mrp } = labels
  // An empty or unreadable price counts as 0. With 1400 printed, 1399.60 is within 0.5 and
  // matches; 1399 is 1 away, so the strip offers 1400; an empty field gets the offer too, but
  // without a current price.
  const price = Number(typed.sellingPrice) || 0
  return (
    <Card pad={16}>
      <h2 className={styles.title}>{t.brandPhotos}</h2>
      <p className={styles.soft}>{t.photosExplained}</p>
      <div className={styles.labels}>
        <Label state={state} face="front" />
        <Label state={state} face="back" />
      </div>
      {mrp > 0 &&
        (Math.abs(mrp - price) > 0.5 ? (
          <Strip
            tone="warn"
            icon={<ReceiptIcon />}
            action={t.takeMrp(formatExactRupees(mrp))}
            testId="edit-use-mrp"
            onTap={saving.locked ? undefined : () => state.change({ sellingPrice: rupeesToType(mrp) })}
          >
            {[t.printedMrp(formatExactRupees(mrp)), price > 0 && t.currentPrice(formatExactRupees(price))]
              .filter(Boolean)
              .join(' · ')}
          </Strip>
        ) : (
          <Strip tone="good" icon={<CheckCircleIcon />}>
            {t.printedMatches(formatExactRupees(mrp))}
          </Strip>
        ))}
    </Card>
  )
})

/**
 * The caption depends on the url first: without a photo it asks to add one, with one to retake it,
 * worded otherwise once verified.
 */
const Label = observer(function Label({ state, face }: Of & { face: LabelFace }) {
  const t = useTexts(brandTexts)
  const app = useApp()
  const { labels, saving } = state
  const { url, isVerified, isSending } = labels[face]
  const name = t[face]
  const take = async () => {
    if (saving.locked) return
    // The shop is the one selected at the moment of the tap, undefined if none is. No answer means
    // nothing to report, so it ends without a message.
    const answer = await labels.take(face, app.get(ShopSelectionProvider).selectedShop?.id, pickLabelPhoto)
    if (!answer) return
    const { isError, text } = labelNews(app, face, answer)
    SnackbarHelper[isError ? 'showError' : 'showInfo'](text)
    // Without data the whole chain gives undefined, trim included; a name of mere spaces becomes
    // empty and is not offered either.
    const read = answer.data?.canonicalName.trim()
    if (face === 'front' && read) await offerName(app, state, read)
  }
  const again = isVerified ? t.verifiedRetake : t.retake
  return (
    <LabelTile
      name={name}
      of={{ url, isVerified, isSending }}
      caption={url ? again : t[face === 'front' ? 'addFront' : 'addBack']}
      testId={`edit-label-${face}`}
      onTap={take}
    />
  )
})

/**
 * Runs outside rendering, where hooks can't be used, so it takes its texts from the app.
 */
async function offerName(app: App, state: EditVariantState, read: string): Promise<void> {
  const t = app.get(Bhasha).of(brandTexts)
  // The name as typed now, not the saved one, else a correction already made would be asked about
  // again.
  const current = state.typed.brandName.trim()
  // Case makes no difference: BLUE BARREL on the label and Blue Barrel in the field raise no
  // question.
  if (read.toLowerCase() === current.toLowerCase()) return
  const isWanted = await confirm({
    title: t.askName,
    text: t.nameRead(read, current),
    yes: t.takeName,
    no: t.keepName,
    yesTestId: 'edit-use-name',
  })
  // A save may have begun while the question was open, so the lock is checked again before the
  // field changes.
  if (isWanted && !state.saving.locked) state.change({ brandName: read })
}

interface DetailsProps extends Of {
  /** As the product has them. */
  size: string
  categoryId: string
}

/**
 * A legacy product gets fixed fields, since its category is not in the list to choose from. Others
 * get three choices, where another category clears subcategory and size. The size choice takes
 * offeredSize, the spelling found in the list, because the product's own may be written
 * differently and would match no option.
 */
const Details = observer(function Details({ state, size, categoryId }: DetailsProps) {
  const t = useTexts(brandTexts)
  const older = useTexts(olderTexts)
  const { choices, saving, isLegacy, offeredSizes, offeredSize } = state
  const { categories = [], subcategories = [] } = choices.value ?? {}
  const kinds = useTexts(goodsKindTexts)
  // Only the label is translated; the value that is picked and saved stays the id.
  const options = (all: readonly { readonly id: string; readonly name: string }[]) =>
    all.map(({ id, name }) => ({ value: id, label: goodsKindName(kinds, name) }))
  const hasSizes = offeredSizes.length > 0
  return (
    <Card pad={16}>
      <h2 className={styles.title}>{t.variantDetails}</h2>
      {isLegacy ? (
        <>
          <Strip tone="warn">{t.legacyExplained}</Strip>
          <CustomTextField
            label={older.category}
            hint={t.legacyCategoryHint}
            value={t.legacyCategory(categoryId)}
            disabled
            testId="edit-legacy-category"
          />
          <CustomTextField label={older.size} hint={t.legacySize} value={size} disabled testId="edit-legacy-size" />
        </>
      ) : (
        <>
          <SideBySide min={170}>
            <Choice
              label={older.category}
              hint={t.selectCategoryHint}
              options={options(categories)}
              value={state.categoryId}
              disabled={saving.locked}
              testId="edit-category"
              onPick={state.pickCategory}
            />
            <Choice
              label={t.subcategory}
              hint={subcategories.length > 0 ? t.selectSubcategoryHint : t.noSubcategories}
              options={options(subcategories)}
              value={state.subcategoryId}
              disabled={saving.locked}
              testId="edit-subcategory"
              onPick={state.pickSubcategory}
            />
          </SideBySide>
          <Choice
            label={older.size}
            hint={hasSizes ? t.selectSize : state.categoryId ? t.loadingSizes : t.categoryFirst}
            options={offeredSizes.map((one) => ({ value: one, label: sizeLabel(one) }))}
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

/**
 * The switch changes the form alone and goes out with the save. The barcode is kept as text, so
 * leading zeros survive; alcohol content is no money, but shares the decimal keyboard and filter.
 */
const Additional = observer(function Additional({ state }: Of) {
  const t = useTexts(brandTexts)
  const older = useTexts(olderTexts)
  const { isActive, saving } = state
  const Icon = isActive ? CheckCircleIcon : CancelledIcon
  return (
    <Card pad={16}>
      <h2 className={styles.title}>{t.additional}</h2>
      <SideBySide>
        <Typed state={state} field="barcode" label={t.barcode} hint="1234567890123" />
        {/* No call of the server takes it: whoever typed it would lose it. */}
        <CustomTextField label={t.hsnCode} hint="22081010" value="" disabled testId="edit-hsn" />
      </SideBySide>
      <Typed state={state} field="alcoholContent" label={t.alcoholContent} hint="42.8" isAmount />
      <SwitchRow
        icon={<Icon className={isActive ? styles.good : styles.bad} />}
        label={isActive ? older.active : older.inactive}
        isOn={isActive}
        disabled={saving.locked}
        testId="edit-active"
        onChange={state.setActive}
      />
    </Card>
  )
})
