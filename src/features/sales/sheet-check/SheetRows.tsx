/*
 * Draws what stands below a sale sheet's figures: the count of rows that need a look and, for
 * those who may decide, first a button and then the rows with approval. The app's single
 * SheetCheck holds the sheet that is open, and each card compares its own record with it. While
 * the sheet is closed, the count comes from the list's record or, if that is only a part, from the
 * whole sheet fetched here; once open, it comes from the checked sheet.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useMemo } from 'react'
import { Load } from '#core/async/Load.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { SheetCheck } from '#data/sales/sale-sheets/SheetCheck.ts'
import { peeliBaaki } from '#data/sales/sale-sheets/sheetRows.ts'
import { saleSheetTexts } from '#data/sales/sale-sheets/texts/index.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { dailySale } from '#data/sales/sales/dailySalesCalls.ts'
import { hasAllItems, mayDecideOn } from '#data/sales/sales/sheetRules.ts'
import { salesTexts } from '#data/sales/sales/texts/index.ts'
import type { OpenGroup } from '#features/chat/chat/screens.ts'
import { correctSheet } from '#features/tools/screens.ts'
import { Button, V2Button } from '#kit/controls/Button.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { AmberNote } from '#kit/sales/V2BotCard.tsx'
import { useLayerWork } from '#kit/stack/useLayer.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { approveSheet, sendCount } from './answerSheet.ts'
import { openRows, showFromStart, staysInSight } from './openRows.ts'
import styles from './sheetCheck.module.css'
import { sheetCheckTexts } from './texts/index.ts'
import { V2JaanchPanktiyan } from './V2JaanchPanktiyan.tsx'

export interface SheetRowsProps {
  record: DailySalesRecord
  group: OpenGroup
}

/** Below a sheet's figures: how many rows need a look, and for whoever may approve it the rows themselves. */
export default observer(function SheetRows({ record, group }: SheetRowsProps) {
  const app = useApp()
  const { rowsToCheck } = useTexts(saleSheetTexts)
  const { checkAndApprove, rowsNotFound } = useTexts(salesTexts)
  const { close } = useTexts(commonTexts)
  const { correctSheet: correct } = useTexts(sheetCheckTexts)
  const check = app.get(SheetCheck)
  // The check is shared by the cards, so a sheet is found only where its id matches; opening
  // another one turns this card back to its closed form.
  const sheet = check.sheet?.id === record.id ? check.sheet : undefined
  // Hooks must run on every draw, so this is called without a sheet too.
  useLayerWork(sheet?.work)
  // Runs for every new record of the open sheet. One that is still pending is compared with the
  // sheet; any other status, such as an approval by a colleague, closes the check.
  useEffect(() => {
    if (!sheet) return
    if (record.status === 'pending') sheet.compare(record)
    else check.close()
  }, [check, sheet, record])

  // While the sheet is open it brings its own rows, so the hook is told not to fetch them as well.
  const whole = useWhole(record, sheet !== undefined)
  // An open sheet whose record hasn't come yet still counts from the rows known before, so the
  // note doesn't vanish on opening.
  const rows = sheet?.record ? sheet.panktiyan : whole.items.map(({ json }) => json)
  const left = peeliBaaki(rows, sheet?.satrMeDekhi)
  // Without a sheet, role and record decide alone. A sheet that is over takes away both the button
  // and the rows, whatever the role.
  const mayCheck = !sheet?.isOver && mayDecideOn(group.role, record)
  return (
    <>
      {left > 0 && <AmberNote>{rowsToCheck(left)}</AmberNote>}
      {mayCheck && !sheet && record.id && (
        <div className={styles.open}>
          <V2Button
            label={checkAndApprove}
            minHeight={44}
            testId={`v2-parcha-kholo-${record.id}`}
            onTap={() => openRows(app, group, record.id)}
          />
        </div>
      )}
      {mayCheck && sheet && (
        <div ref={staysInSight}>
          <LoadView of={sheet.load}>
            {({ rows }) =>
              rows.length ? (
                <V2JaanchPanktiyan
                  sheet={sheet}
                  gintiBhejo={(row, quantity) => sendCount(app, sheet, row, quantity)}
                  onGrow={(rows) => showFromStart(group, sheet, rows)}
                  manzoorKaro={() => approveSheet(app, sheet, () => check.sheet === sheet)}
                />
              ) : (
                <p className={styles.none}>{rowsNotFound}</p>
              )
            }
          </LoadView>
          <div className={styles.close}>
            <Button
              look="v2"
              kind="text"
              fontSize={15}
              label={correct}
              testId={`v2-parcha-theek-${record.id}`}
              onTap={() => correctSheet(app, record.id)}
            />
            <Button
              look="v2"
              kind="text"
              fontSize={15}
              accent="var(--ink-soft)"
              label={close}
              testId={`v2-parcha-band-${record.id}`}
              onTap={check.close}
            />
          </div>
        </div>
      )}
    </>
  )
})

/**
 * A list names only the first rows of a sheet: those of a long one would tell too few to check. Each message of the desk
 * brings the same sheet again: until its rows have come, too, the last ones stay, or the card would jump.
 */
function useWhole(record: DailySalesRecord, isOpen: boolean): DailySalesRecord {
  const app = useApp()
  const { id, status } = record
  // Only a pending record that lacks items is fetched; any other is drawn as it came.
  const isPart = status === 'pending' && !hasAllItems(record)
  // One Load for each id. A new record object with the same id keeps the Load and the value it
  // holds, and so the last count stays while the rows are fetched again.
  const whole = useMemo(() => new Load(app, () => dailySale(app.get(ApiClient), id)), [app, id])
  // biome-ignore lint/correctness/useExhaustiveDependencies: a colleague may have looked at some rows of the new one
  useEffect(() => {
    // The record is a dependency though nothing here reads it: each new one starts the load again.
    if (isPart && !isOpen) void whole.load()
    // Stops the load before the next run and when the card goes. It is passed without its object,
    // so stop has to work unbound.
    return whole.stop
  }, [whole, isPart, isOpen, record])
  // Until the first answer the partial record stands in. Once the status is no longer pending, the
  // new record wins over a value loaded earlier, which would still show the old state.
  return (isPart && whole.value) || record
}
