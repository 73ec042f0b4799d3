/*
 * Corrects the name, price and quantity of one row in a sheet. What is typed stays in the sheet's
 * own state and is handed over through close on saving; editProduct then passes it to row.edit, so
 * half-typed text doesn't reach the row. While typing goes on, the price is compared with the
 * catalogue's and with the one from the back photo, and the user is told where they differ.
 */
import { useState } from 'react'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { formatExactRupees, rupeesToType } from '#core/money/rupees.ts'
import { typedRupees } from '#core/money/typedAmount.ts'
import type { ReviewProduct, SetupRowEdit } from '#data/stock/stock-setup/ReviewProduct.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { AmountField, CustomTextField } from '#kit/controls/Field.tsx'
import { CameraIcon, NotesIcon } from '#kit/icons.ts'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import shared from '#kit/theme/shared.module.css'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { stockSetupTexts } from '../texts/index.ts'
import { notesOf } from './notesOf.ts'
import styles from './review.module.css'

type EditFocus = 'name' | 'price'

/** Puts right what was read of a row. */
export async function editProduct(row: ReviewProduct, focus: EditFocus): Promise<void> {
  const edit = await showSheet<SetupRowEdit>((close) => <EditSheet row={row} focus={focus} close={close} />, {
    maxHeight: 0.95,
    testId: 'ai-stock-edit-sheet',
  })
  // The one place where the row is written to. When the sheet ends without an edit, the row stays
  // as it was.
  if (edit) row.edit(edit)
}

interface Props {
  row: ReviewProduct
  focus: EditFocus
  close: (edit?: SetupRowEdit) => void
}

/** Nobody minds half a rupee. */
const differs = (a: number, b: number) => a > 0 && Math.abs(a - b) > 0.5

function EditSheet({ row, focus, close }: Props) {
  const t = useTexts(stockSetupTexts)
  const { cancel } = useTexts(commonTexts)
  const { item } = row
  const { backMrp = 0 } = row.said
  // Only what is typed is said of it: another name may bring the price of its own bottle along.
  const [typedName, setName] = useState<string>()
  const [typedPrice, setPrice] = useState<string>()
  const [typedQuantity, setQuantity] = useState<string>()
  // Asks the row how it would look under the typed name, so that the price shown can follow the
  // name. A name of nothing but blanks becomes undefined and counts here as not typed.
  const named = row.edited({ name: typedName?.trim() || undefined })
  const name = typedName ?? row.name
  // A typed price wins, even one cleared to an empty text. Otherwise the price that goes with the
  // current name stands, and a price of 0 leaves the field empty so that its hint can show.
  const price = typedPrice ?? (named.mrp > 0 ? rupeesToType(named.mrp) : '')
  // Text that gives no amount counts as 0, which brings up the error and blocks saving.
  const mrp = typedRupees(price) ?? 0
  const notes = notesOf(t, row)
  // The catalogue price belongs to the brand that was matched. Another name makes it 0, which
  // turns off both the catalogue line and the check for an odd photo price.
  const masterMrp = named.hasOtherName ? 0 : item.masterMrp
  // With 200 in the catalogue, back prices of 90 and 310 are odd, while 100 and 300 are not. A
  // missing back price of 0 comes out odd as well, but its strip stays hidden because differs()
  // wants a first figure above 0.
  const isOdd = masterMrp > 0 && (backMrp > 1.5 * masterMrp || backMrp < 0.5 * masterMrp)
  const isWhole = name.trim() !== '' && mrp > 0
  // Fields that weren't touched go out as undefined, so a price that was merely shown isn't passed
  // off as typed. Taking the price of the back photo sets typedPrice and therefore does count. The
  // button gets this handler only while isWhole holds, so neither a blank name nor a price of 0 is
  // saved.
  const save = () =>
    close({ name: typedName, mrp: typedPrice === undefined ? undefined : mrp, quantity: typedQuantity })
  return (
    <div className={styles.sheet}>
      <SheetHead title={t.editProduct} />
      {item.brandName && <p className={shared.soft14}>{t.wasRead(item.brandName)}</p>}
      {item.matchedFullName && <p className={shared.soft14}>{item.matchedFullName}</p>}
      {notes.length > 0 && (
        <Strip tone="warn" icon={<NotesIcon />} testId="ai-stock-notes">
          <b>{t.rowNotes}</b>
          {notes.map((note) => (
            <small key={note}>• {note}</small>
          ))}
        </Strip>
      )}
      <CustomTextField
        label={t.displayName}
        hint={t.nameExample}
        autoCapitalize="words"
        autoFocus={focus === 'name'}
        error={name.trim() ? undefined : t.nameEmpty}
        value={name}
        testId="ai-stock-edit-name"
        onChange={setName}
      />
      <AmountField
        look="older"
        label={t.mrpInRupees}
        hint="0"
        autoFocus={focus === 'price'}
        error={mrp > 0 ? undefined : t.priceAboveZero}
        value={price}
        testId="ai-stock-edit-mrp"
        onChange={setPrice}
      />
      {differs(masterMrp, mrp) && <p className={styles.good}>{t.catalogMrp(formatExactRupees(masterMrp))}</p>}
      {differs(backMrp, mrp) && (
        <Strip tone={isOdd ? 'warn' : 'plain'} testId="ai-stock-back-photo">
          {isOdd && <b>{t.photoLooksOff(formatExactRupees(masterMrp))}</b>}
          <span className={styles.use}>
            {t.backPhotoMrp(formatExactRupees(backMrp))}
            <CustomButton
              kind="outlined"
              minHeight={40}
              label={t.take}
              icon={<CameraIcon />}
              onTap={() => setPrice(rupeesToType(backMrp))}
            />
          </span>
        </Strip>
      )}
      <CustomTextField
        label={t.quantityOptional}
        hint="—"
        keyboard="numeric"
        filter="whole"
        maxLength={6}
        value={typedQuantity ?? row.quantityText}
        testId="ai-stock-edit-quantity"
        onChange={setQuantity}
      />
      <CustomButton label={t.saveChanges} testId="ai-stock-edit-save" onTap={isWhole ? save : undefined} />
      <CustomButton kind="text" label={cancel} onTap={close} />
    </div>
  )
}
