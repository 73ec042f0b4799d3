import type { JsonObject } from '#core/json/JsonFields.ts'
import type { CheckedSheet } from '#data/sales/sale-sheets/CheckedSheet.ts'
import { jhagdaIds, jhagdaStock } from '#data/sales/sale-sheets/JhagdaNatija.ts'
import { panktiGinti, panktiId, panktiKhuli, panktiNaam, sujhaavGinti } from '#data/sales/sale-sheets/sheetRows.ts'

/** What a panel of rows is given. It keeps nothing itself. */
export interface PanktiyanProps {
  sheet: CheckedSheet
  /** Missing for whoever may not answer. */
  gintiBhejo: ((row: string, quantity: number) => unknown) | undefined
  manzoorKaro: () => unknown
  /** Whoever looks may act on the sheet now. */
  karSakta: boolean
}

/** How a row of the sheet stands. */
export function readRow(sheet: CheckedSheet, row: JsonObject) {
  const { satrMeDekhi, jhagda, unsure } = sheet
  const id = panktiId(row)
  const isOpen = panktiKhuli(row, satrMeDekhi)
  return {
    id,
    naam: panktiNaam(row),
    ginti: panktiGinti(row),
    sujhaav: sujhaavGinti(row),
    isOpen,
    isDisputed: jhagda !== undefined && jhagdaIds(jhagda).has(id),
    stock: jhagda && jhagdaStock(jhagda, id),
    // Hundreds of other rows would be drawn anew with each answer.
    isBusy: isOpen && id !== '' && sheet.bhejRahi === id,
    isUnsure: unsure.has(id),
  }
}
