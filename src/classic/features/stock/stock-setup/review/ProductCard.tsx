/*
 * Draws one row of the review in one of three forms: struck out with an undo, as a bare name, or
 * as the full card. Quantity and removal are written straight to the row, name and price go
 * through the sheet that editProduct opens, and photos go through verifyRow. The component
 * observes the row and the review, so a change there brings it back in the form that now fits.
 */
import { observer } from 'mobx-react-lite'
import { DisplayNameText } from '#classic/kit/names/DisplayNameText.tsx'
import { BrandImageVerifyChip } from '#classic/kit/photos/BrandImageVerifyChip.tsx'
import { tell } from '#classic/kit/stack/tell.tsx'
import { formatExactRupees } from '#core/money/rupees.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { stockTexts } from '#data/stock/stock/texts/index.ts'
import type { ReviewProduct } from '#data/stock/stock-setup/ReviewProduct.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { AddIcon, BlockIcon, CloseIcon, EditIcon, InfoIcon } from '#kit/icons.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { openPhotos, photoKinds } from '#kit/photos/openPhotos.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { stockSetupTexts } from '../texts/index.ts'
import { editProduct } from './EditSheet.tsx'
import type { ReviewState } from './ReviewState.ts'
import styles from './review.module.css'
import { verifyRow } from './verifyRow.ts'

interface Props {
  review: ReviewState
  row: ReviewProduct
}

/** One product of the opening stock. */
export const ProductCard = observer(function ProductCard({ review, row }: Props) {
  const app = useApp()
  const t = useTexts(stockTexts)
  const { undo } = t
  const { remove, edit, close } = useTexts(commonTexts)
  // Taken from the row during the observed render, which is what makes the card follow later
  // edits. Handlers that run afterwards speak to the row itself.
  const { name, item, bold, shownSize: size, currentStock, mrp, needsReview } = row
  // Comes before the compact check, so that a removed row keeps its undo even if it is empty. The
  // hooks stand above both early returns because they must run in each of the three forms.
  if (row.isOut) {
    return (
      <div className={styles.removed} data-testid="ai-stock-removed">
        <BlockIcon width={18} />
        <s>{name}</s>
        <CustomButton kind="text" label={undo} onTap={() => row.say({ isIn: true })} />
      </div>
    )
  }
  // In compact view an empty row has no field to type in, so its quantity can be entered only with
  // full rows on. Rows that aren't empty show the whole card in both views.
  if (review.isCompact && row.isEmpty) {
    return (
      <p className={styles.removed} data-testid="ai-stock-empty">
        {name}
      </p>
    )
  }
  // Anything but a yes leaves the row as it is. A yes merely says isIn: false, so the row can
  // still be drawn struck out, and its undo says isIn: true.
  const askToRemove = async () => {
    const question = { title: t.askRemoveRow, text: t.removedExplained(name), danger: true }
    // Fetched through the app because a hook such as useTexts can't be called inside a tap
    // handler.
    const no = app.get(Bhasha).of(commonTexts).cancel
    if (await confirm({ ...question, yes: remove, no, yesTestId: 'ai-stock-remove-yes' })) row.say({ isIn: false })
  }
  // Numbers decide what is shown here. A row number of 0 gets no badge. Stock that is undefined or
  // negative gets no tag, 0 gives the warning that it is out, and 5 gives the good tag. A price of
  // 0 or less turns the amount into an invitation to enter one, and either way a tap opens the
  // edit sheet at the price.
  return (
    <article className={styles.card} data-warning={needsReview || undefined} data-testid="ai-stock-row">
      <header>
        {item.rowNumber > 0 && <span className={styles.number}>{item.rowNumber}</span>}
        <DisplayNameText
          text={name || t.unnamedItem}
          boldStart={bold?.start}
          boldLength={bold?.length}
          bold={{ fontWeight: 800 }}
          maxLines={2}
        />
        <IconButton
          label={t.rowInfo}
          icon={<InfoIcon width={20} />}
          testId="ai-stock-info"
          onTap={() => tell(t.rowInfo, <RowInfo row={row} />, { button: close })}
        />
        <IconButton
          label={remove}
          icon={<CloseIcon width={20} />}
          tone="var(--error)"
          testId="ai-stock-remove"
          onTap={askToRemove}
        />
      </header>
      <div className={styles.figures}>
        <CustomTextField
          label={t.quantity}
          isLabelHidden
          hint="—"
          keyboard="numeric"
          filter="whole"
          maxLength={6}
          value={row.quantityText}
          testId="ai-stock-qty"
          onChange={(text) => row.type(text)}
        />
        <span className={styles.chips}>
          {size && <Tag label={sizeLabel(size)} />}
          {currentStock !== undefined && currentStock >= 0 && (
            <Tag
              tone={currentStock > 0 ? 'good' : 'warn'}
              label={currentStock > 0 ? t.inStock(currentStock) : t.outOfStock}
            />
          )}
          <Tap
            className={styles.action}
            data-missing={mrp <= 0 || undefined}
            data-reach
            testId="ai-stock-mrp"
            onTap={() => editProduct(row, 'price')}
          >
            {mrp > 0 ? (
              formatExactRupees(mrp)
            ) : (
              <>
                <AddIcon width={14} />
                {t.enterPrice}
              </>
            )}
          </Tap>
        </span>
      </div>
      <footer className={styles.chips}>
        {(['front', 'back'] as const).map((face) => {
          // The face is also the key of its photo in row.said, so one piece of code serves front
          // and back. An undefined url means not verified yet. The price read from the back goes
          // to the back chip alone; the front gets 0.
          const { [face]: url, nameBeforePhoto, backMrp = 0 } = row.said
          // A switched name belongs to the front photo only, and just then is an undo offered. The
          // test is for undefined, so an earlier name that was an empty text still counts.
          const isSwitched = face === 'front' && nameBeforePhoto !== undefined
          return (
            <BrandImageVerifyChip
              key={face}
              face={face}
              verified={url !== undefined}
              busy={row.busy.includes(face)}
              photoUrl={url ?? ''}
              mrp={face === 'back' ? backMrp : 0}
              switched={isSwitched}
              testId={`ai-stock-photo-${face}`}
              onCapture={() => verifyRow(app, review, row, face)}
              onUndo={isSwitched ? () => row.undoPhoto() : undefined}
              onView={() => openPhotos({ photos: [url ?? ''], ...photoKinds.record })}
            />
          )
        })}
        <Tap className={styles.action} data-reach testId="ai-stock-edit" onTap={() => editProduct(row, 'name')}>
          <EditIcon width={14} />
          {edit}
        </Tap>
      </footer>
    </article>
  )
})

/** Where it was read, and how surely it was found. */
function RowInfo({ row: { item } }: { row: ReviewProduct }) {
  // Shown by tell() from the card's info button. A row without a brand name from the register gets
  // a dash in its place.
  const { fromRegister, pageAndRow } = useTexts(stockTexts)
  const { match } = useTexts(stockSetupTexts)
  const { brandName, matchConfidence, pageNumber, rowNumber } = item
  // The confidence is a fraction, so 0.876 becomes 88%. With no row number or no confidence above
  // 0 there is nothing to rate, and a dash is shown instead of 0%.
  const percent = rowNumber > 0 && matchConfidence > 0 ? `${Math.round(matchConfidence * 100)}%` : '—'
  return (
    <>
      <KeyValue label={fromRegister} value={brandName || '—'} />
      <KeyValue label={match} value={percent} />
      <p>{pageAndRow(pageNumber, rowNumber)}</p>
    </>
  )
}
