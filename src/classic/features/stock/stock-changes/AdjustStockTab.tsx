/*
 * Books bottles into or out of one product's stock. Direction, count and reason live in one
 * StockAdjustment, made when the tab first renders; the segment, the stepper, the chips and the
 * dialog for a typed quantity write to it through change(). The count has two sides: counted is
 * what the user has set and may be undefined, while quantity is the figure shown. A save that ends
 * as 'saved' first brings the product list up to date, then calls onDone and shows the message.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { DialogFrame } from '#classic/kit/forms/DialogFrame.tsx'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { stockTone } from '#classic/kit/goods/stockTone.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { ProductProvider } from '#data/stock/products/ProductProvider.ts'
import { StockAdjustment } from '#data/stock/stock-changes/StockAdjustment.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Chip, ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { Segment } from '#kit/controls/Segment.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { SureFields } from '#kit/forms/SureForm.tsx'
import { AddIcon, RemoveIcon, StockIcon } from '#kit/icons.ts'
import { pageStack } from '#kit/stack/PageStack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { AdjustStockProps } from './screens.ts'
import styles from './stockChanges.module.css'
import { stockChangeTexts } from './texts/index.ts'

/** What the books say, and the texts that tell it. */
const REASONS = {
  add: [
    ['Purchase', 'purchase'],
    ['Stock Transfer In', 'transferIn'],
    ['Return from Customer', 'customerReturn'],
    ['Found', 'found'],
    ['Adjustment', 'adjustment'],
  ],
  remove: [
    ['Sale', 'sale'],
    ['Stock Transfer Out', 'transferOut'],
    ['Damaged', 'damaged'],
    ['Expired', 'outOfDate'],
    ['Lost', 'lost'],
    ['Adjustment', 'adjustment'],
  ],
} as const
type Way = keyof typeof REASONS
const WAYS = [
  { value: 'add', testId: 'adjust-add' },
  { value: 'remove', testId: 'adjust-remove' },
] as const
/**
 * Each is added to what is counted so far, not put in its place: 10, then 1 and 1, make 12.
 */
const STEPS = [1, 5, 10, 25, 50, 100]

/**
 * The current stock is for show only: it colours the tag and feeds the preview, such as 5 + 12 =
 * 17. The adjustment is not given it and knows just the shop and the product.
 */
export default observer(function AdjustStock({ product, current, onDone }: AdjustStockProps) {
  const t = useTexts(stockChangeTexts)
  const older = useTexts(olderTexts)
  const app = useApp()
  const { haptics } = app.platform
  // Whose shelf `current` tells: another shop may be selected meanwhile, and would get the bottles.
  const [shopId] = useState(() => app.get(ShopSelectionProvider).selectedShop?.id)
  // Built once and kept, so a redraw loses no count. It is built without a shop too, as the form
  // still shows; save turns back before such a one is used.
  const [adjustment] = useState(() => new StockAdjustment(app, { shopId: shopId ?? '', productId: product.id }))
  // Values of this render. The success message therefore names the quantity that stood on the
  // button when it was tapped.
  const { type, counted, quantity, reason, saving, entry } = adjustment
  const [wrong, setWrong] = useState('')
  const isAdding = type === 'add'
  const tone = isAdding ? 'var(--green-deep)' : 'var(--red-deep)'
  // The reason changes along with the direction, since each has its own list: from 'Expired' under
  // remove, a turn to add picks 'Purchase'. The count stays.
  const turn = (way: Way) => {
    haptics.light()
    adjustment.change({ type: way, reason: REASONS[way][0][0] })
  }
  // One is the least that can be set here; the clear chip alone takes the count back to undefined.
  const set = (bottles: number) => {
    haptics.light()
    adjustment.change({ counted: Math.max(1, bottles) })
  }
  // Serves both the figure itself and the custom chip. What is typed replaces the count, where a
  // step chip adds to it: 12, then 30 typed, is 30.
  const ask = async () => {
    const typed = await askQuantity()
    if (typed) adjustment.change({ counted: typed })
  }
  // Only 'saved' ends the tab. Without a shop or a result it stays open; any other result gives
  // the heavy haptic but no message and no change to the product list.
  const save = async () => {
    setWrong(shopId ? '' : t.noShop)
    if (!shopId) return
    const end = await adjustment.save()
    if (!end) return
    haptics.heavy()
    if (end !== 'saved') return
    const products = app.get(ProductProvider)
    // newStock is read from the adjustment itself, after the save, because the values taken at
    // render are older. It goes in under the shop that was booked, not the one selected by now.
    // Without it the list is fetched again, but only if it still holds that shop.
    if (adjustment.newStock !== undefined) products.updateLocalStock(adjustment.newStock, product.id, shopId)
    // Booked all the same, only nobody has said what stands there now.
    else if (products.shopId === shopId) void products.loadStock(shopId)
    onDone()
    SnackbarHelper.showSuccess(t[isAdding ? 'unitsAdded' : 'unitsRemoved'](quantity, product.name))
  }
  // The capital lets JSX take it as a component.
  const Sign = isAdding ? AddIcon : RemoveIcon
  return (
    <div className={styles.adjust} data-look="older" data-testid="adjust-stock">
      <SureFields of={entry}>
        <div className={styles.now}>
          <Tag icon={<StockIcon />} label={String(current)} ink={stockTone(current)} shape="pill" />
          <Segment
            items={WAYS.map((way) => ({ ...way, label: t[way.value] }))}
            value={type}
            label={t.addOrRemove}
            onPick={turn}
          />
        </div>
        <div className={styles.count}>
          <Tap
            className={styles.step}
            aria-label={t.oneLess}
            testId="adjust-minus"
            onTap={quantity > 1 ? () => set(quantity - 1) : undefined}
          >
            <RemoveIcon />
          </Tap>
          <Tap className={styles.quantity} style={{ color: tone }} testId="adjust-quantity" onTap={ask}>
            {quantity}
          </Tap>
          <Tap className={styles.step} aria-label={t.oneMore} testId="adjust-plus" onTap={() => set(quantity + 1)}>
            <AddIcon />
          </Tap>
        </div>
        <div style={{ display: 'flex', flexWrap: 'wrap', gap: 8 }}>
          {STEPS.map((step) => (
            <Chip
              key={step}
              look="outlined"
              label={`+${step}`}
              selected={false}
              onTap={() => set((counted ?? 0) + step)}
            />
          ))}
          <Chip look="outlined" label={t.custom} selected={false} testId="adjust-custom" onTap={ask} />
          <Chip
            look="outlined"
            label={t.clear}
            selected={false}
            testId="adjust-clear"
            onTap={() => adjustment.change({ counted: undefined })}
          />
        </div>
        <ChoiceChips
          scroll
          items={REASONS[type].map(([value, label]) => ({ value, label: t[label] }))}
          value={reason}
          label={older.reason}
          onPick={(picked) => adjustment.change({ reason: picked })}
        />
      </SureFields>
      {/* The figure may hold it already. */}
      {saving.state !== 'unknown' && (
        <p className={styles.preview} data-testid="adjust-preview">
          <span>{current}</span>
          <Sign width={20} color={tone} aria-label={isAdding ? t.plus : t.minus} />
          <span style={{ color: tone }}>{quantity}</span>
          <span>=</span>
          <span>{isAdding ? current + quantity : current - quantity}</span>
        </p>
      )}
      <SureButton
        of={saving}
        label={t[isAdding ? 'addSome' : 'removeSome'](quantity)}
        accent={tone}
        wrong={wrong && t.notAdjustedFor(wrong)}
        refused={(refusal) =>
          refusal.mayHaveArrived ? t.notAdjustedFor(failureText(app.get(Bhasha), refusal)) : undefined
        }
        testId="adjust-save"
        errorTestId="adjust-error"
        onSave={save}
      />
    </div>
  )
})

/** undefined: nothing that can be a quantity, so it stays as it was. */
const askQuantity = (): Promise<number | undefined> =>
  pageStack.push<number>({ as: 'dialog', shape: {}, content: (close) => <Quantity onAnswer={close} /> })

/**
 * Body of the dialog that askQuantity opens. The text stays in here until it is set or submitted,
 * so a half-typed figure does not touch the count outside.
 */
function Quantity({ onAnswer }: { onAnswer: (quantity?: number) => void }) {
  const t = useTexts(stockChangeTexts)
  const common = useTexts(commonTexts)
  const [typed, type] = useState('')
  // One to six digits and more than zero: '007' gives 7, while '0' and '1000000' give undefined.
  const set = () => onAnswer(/^\d{1,6}$/.test(typed) && Number(typed) > 0 ? Number(typed) : undefined)
  return (
    <DialogFrame title={t.enterQuantity}>
      <CustomTextField
        label={t.enterQuantityField}
        isLabelHidden
        autoFocus
        keyboard="numeric"
        filter="whole"
        value={typed}
        testId="adjust-typed"
        onChange={type}
        onSubmit={set}
      />
      <CustomButton label={t.set} testId="adjust-set" onTap={set} />
      <CustomButton kind="text" label={common.cancel} onTap={() => onAnswer()} />
    </DialogFrame>
  )
}
