/*
 * Draws the goods added by hand and one note for the whole review. The entries live in
 * review.added and the components hold no state of their own, so typed text goes to the entry or
 * the review and comes back through observation. Name, pick and quantity run through
 * review.changeEntry, while size and price go to the entry directly. The last entry is the place
 * for further goods, with a label of its own and no remove button.
 */
import { observer } from 'mobx-react-lite'
import { NumberStepper } from '#classic/kit/controls/NumberStepper.tsx'
import { NameMasterPicker } from '#classic/kit/pick/NameMasterPicker.tsx'
import { stockTexts } from '#data/stock/stock/texts/index.ts'
import type { ManualEntry } from '#data/stock/stock-setup/ManualEntry.ts'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { CloseIcon } from '#kit/icons.ts'
import shared from '#kit/theme/shared.module.css'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { categoryLabel } from '../choices.ts'
import { stockSetupTexts } from '../texts/index.ts'
import type { ReviewState } from './ReviewState.ts'
import styles from './review.module.css'

/** Goods that the pages lack, and a remark on all of it. */
export const ManualRows = observer(function ManualRows({ review }: { review: ReviewState }) {
  const { addMissingBrands, addedCount } = useTexts(stockTexts)
  const t = useTexts(stockSetupTexts)
  const { added } = review
  // Entries without a name aren't counted: three entries of which two have names give 2. At 0 the
  // figure is left out of the heading.
  const filled = added.filter(({ isFilled }) => isFilled).length
  return (
    <section className={styles.manual}>
      <h2>
        {addMissingBrands}
        {filled > 0 && <span>{addedCount(filled)}</span>}
      </h2>
      <p className={shared.soft14}>{t.goodsOnShelf}</p>
      {added.map((entry) => (
        <Entry key={entry.id} review={review} entry={entry} />
      ))}
      <CustomTextField
        label={t.remark}
        hint={t.remarkHint}
        lines={6}
        value={review.note}
        testId="ai-stock-note"
        onChange={review.write}
      />
    </section>
  )
})

const Entry = observer(function Entry({ review, entry }: { review: ReviewState; entry: ManualEntry }) {
  const { haptics } = useApp().platform
  // The word in item stands in for the name in the stepper's label as long as the entry has none.
  const { brandName, quantity, enterPrice, item } = useTexts(stockTexts)
  const { otherGoods } = useTexts(stockSetupTexts)
  const { size } = useTexts(olderTexts)
  // Size and category were chosen for the review as a whole, so the pickers of all entries are
  // given the same ones.
  const { choices } = review.of
  // Compared by identity, so two entries with the same name aren't taken for each other. An entry
  // with a name still can't be removed while it is the last.
  const isLast = entry === review.added.at(-1)
  // Where the entry isn't filled, undefined makes React leave data-filled out; false would be
  // written as the text "false" and the attribute would be there all the same. The size is asked
  // for only once there is a name and the entry says it needs one.
  return (
    <div className={styles.added} data-filled={entry.isFilled || undefined} data-testid="ai-stock-added">
      <NameMasterPicker
        label={isLast ? otherGoods : brandName}
        value={entry.name}
        size={choices.size}
        categoryId={choices.categoryId}
        categoryName={categoryLabel(choices)}
        excluded={review.keysBeside(entry)}
        isLinked={Boolean(entry.said.picked?.brandId)}
        testId="ai-stock-added-name"
        onTyped={(text) => review.changeEntry(() => entry.typeName(text))}
        onPicked={(brand) => review.changeEntry(() => entry.pick(brand))}
      />
      {entry.isFilled && entry.needsSize && (
        <CustomTextField
          label={size}
          hint="750 ml"
          maxLength={20}
          value={entry.said.size}
          testId="ai-stock-added-size"
          onChange={(size) => entry.say({ size })}
        />
      )}
      <div className={styles.addedFigures}>
        <CustomTextField
          label={enterPrice}
          isLabelHidden
          hint="₹"
          keyboard="decimal"
          filter="decimal2"
          maxLength={9}
          value={entry.price}
          testId="ai-stock-added-price"
          onChange={entry.typePrice}
        />
        <NumberStepper
          value={entry.quantity}
          label={`${quantity}: ${entry.name || item}`}
          typed={entry.said.quantity}
          testId="ai-stock-added-quantity"
          onType={(text) => review.changeEntry(() => entry.say({ quantity: text }))}
          onChange={(bottles) => {
            // Felt on a step, not on typing, which comes in through onType.
            haptics.light()
            // Stored as text just as typing does it, so a step to 3 and a typed 3 both give "3" in
            // the same field.
            review.changeEntry(() => entry.say({ quantity: String(bottles) }))
          }}
        />
        {entry.isFilled && !isLast && (
          <IconButton
            label={`✕ ${entry.name}`}
            icon={<CloseIcon width={20} />}
            tone="var(--error)"
            testId="ai-stock-added-remove"
            onTap={() => {
              haptics.light()
              review.removeEntry(entry)
            }}
          />
        )}
      </div>
    </div>
  )
})
