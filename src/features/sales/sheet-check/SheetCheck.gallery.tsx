/*
 * Shows the rows of a sale sheet in both designs, side by side, for looking at them during
 * development. Two sample sheets are built in memory, one open and one refused, and the pending
 * sheets of whoever is signed in can be opened from a list of buttons. Counts and approvals go
 * through the same functions as in SheetRows.
 */
import { runInAction } from 'mobx'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import ParchaPanktiyan from '#classic/features/sales/sheet-check/ParchaPanktiyan.tsx'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { CheckedSheet } from '#data/sales/sale-sheets/CheckedSheet.ts'
import { JhagdaNatija } from '#data/sales/sale-sheets/JhagdaNatija.ts'
import { SheetCheck } from '#data/sales/sale-sheets/SheetCheck.ts'
import { readDailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { pendingSales } from '#data/sales/sales/dailySalesCalls.ts'
import { Button } from '#kit/controls/Button.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import { useApp } from '#l10n/useApp.ts'
import { approveSheet, sendCount } from './answerSheet.ts'
import { V2JaanchPanktiyan } from './V2JaanchPanktiyan.tsx'

/**
 * One plain row, one with a suggested count (41 read, 14 suggested) and one with a review code.
 * The flag needs_review comes once as 1 and once as true, so both forms are drawn.
 */
const items = [
  { id: 'sure', product_name: 'Mayurgarh Gold Reserve Premium Whisky 750', quantity: 4 },
  { id: 'suggested', product_name: 'Bluekite 650', quantity: 41, needs_review: 1, suggested_quantity: 14 },
  { id: 'typed', product_name: 'Desi 180', quantity: 1200, needs_review: true, review_code: 'duplicate_row' },
]
/**
 * It names the row 'sure' with a sale of 4 against a stock of 1, so the refusal fits the sample
 * row's own quantity.
 */
const jhagda = JhagdaNatija.fromBody({
  status: 'sale_exceeds_stock',
  rows: [{ item_id: 'sure', stock: 1, sale: 4 }],
})

function sample(app: App, rows: readonly JsonObject[], jhagda?: JhagdaNatija): CheckedSheet {
  const sheet = new CheckedSheet(app, 'sample')
  const record = readDailySalesRecord(new JsonFields({ id: 'sample', items: rows }))
  // The load is given its value directly, so a sample needs no request to have its rows.
  sheet.load.take({ record, rows })
  if (jhagda) sheet.dispute(jhagda)
  return sheet
}

const actions = (app: App, sheet: CheckedSheet) => ({
  sheet,
  gintiBhejo: (row: string, quantity: number) => sendCount(app, sheet, row, quantity),
  // SheetRows asks here whether the sheet is still the open one; a sample is never replaced, so
  // the answer is always yes.
  manzoorKaro: () => approveSheet(app, sheet, () => true),
})

/** Rows that must be looked at, refused ones, and the sheets that wait for whoever is signed in. */
export default observer(function SheetCheckGallery() {
  const app = useApp()
  // The initialiser runs once per mount, so counts changed by hand outlast a redraw. Building the
  // sheet changes observable state, hence the action.
  const [open] = useState(() => runInAction(() => sample(app, items)))
  // Only the first row is kept, the one the refusal names.
  const [refused] = useState(() => runInAction(() => sample(app, items.slice(0, 1), jhagda)))
  // A check of its own, not the one from app.get, so opening a sheet here leaves the shared one
  // alone.
  const [check] = useState(() => new SheetCheck(app))
  const { value: waiting = [] } = useLoad((app) => new Load(app, () => pendingSales(app.get(ApiClient))), [])
  return (
    <>
      <ParchaPanktiyan {...actions(app, open)} karSakta wapasBhejo={() => {}} />
      <ParchaPanktiyan {...actions(app, refused)} karSakta={false} wapasBhejo={() => {}} />
      <V2JaanchPanktiyan {...actions(app, open)} />
      <V2JaanchPanktiyan {...actions(app, refused)} />
      {waiting.map(({ id, recordDate }) => (
        <Button key={id} kind="text" label={`Sheet of ${recordDate}`} onTap={() => void check.open(id)} />
      ))}
      {check.sheet?.record && <ParchaPanktiyan {...actions(app, check.sheet)} karSakta={!check.sheet.isOver} />}
    </>
  )
})
