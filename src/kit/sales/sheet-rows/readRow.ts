import type { JsonObject } from '#core/json/JsonFields.ts'
import type { CheckedSheet } from '#data/sales/sale-sheets/CheckedSheet.ts'
import { jhagdaStock } from '#data/sales/sale-sheets/JhagdaNatija.ts'
import { panktiGinti, panktiId, panktiKhuli, panktiNaam, sujhaavGinti } from '#data/sales/sale-sheets/sheetRows.ts'

/** How a row of the sheet stands. */
export function readRow(sheet: CheckedSheet, row: JsonObject) {
  const { satrMeDekhi, disputed, unsure } = sheet
  const id = panktiId(row)
  const isOpen = panktiKhuli(row, satrMeDekhi)
  const isDisputed = disputed.has(id)
  return {
    id,
    naam: panktiNaam(row),
    ginti: panktiGinti(row),
    sujhaav: sujhaavGinti(row),
    isOpen,
    isDisputed,
    /** There is less on the shelf: as long as that is so, only another count helps. */
    isTooMuch: isDisputed && !isOpen && sheet.jhagda?.code === 'sale_exceeds_stock',
    stock: isDisputed && sheet.jhagda ? jhagdaStock(sheet.jhagda, id) : undefined,
    // Hundreds of other rows would be drawn anew with each answer.
    isBusy: (isOpen || isDisputed) && id !== '' && (sheet.bhejRahi === id || sheet.waiting.has(id)),
    isUnsure: unsure.has(id),
  }
}
