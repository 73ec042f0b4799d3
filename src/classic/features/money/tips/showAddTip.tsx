/*
 * Opens a sheet for entering one tip and closes it once the tip is saved. What is typed lives in
 * `useTyped`; the entry reads it through `ofEntry` when it builds its request, and its saving
 * state drives both the fields and the button. A tip left in doubt earlier can come back into the
 * form, so the shop in `typed` may differ from that of `tips`.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { formatWholeRupees } from '#core/money/rupees.ts'
import { readTypedRupees } from '#core/money/typedAmount.ts'
import type { TipsState } from '#data/money/tips/TipsState.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { SwitchRow } from '#kit/controls/SwitchRow.tsx'
import { SureFields } from '#kit/forms/SureForm.tsx'
import { useTyped } from '#kit/forms/useTyped.ts'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { moneyTexts } from '../texts/index.ts'
import { newTipEntry, typedTip } from './newTipEntry.ts'
import styles from './tips.module.css'

/** The sheet stays until the server has the tip. */
export const showAddTip = (tips: TipsState): Promise<void> =>
  showSheet((close) => <AddTip tips={tips} onDone={() => close()} />)

const AddTip = observer(function AddTip({ tips, onDone }: { tips: TipsState; onDone: () => void }) {
  const app = useApp()
  const t = useTexts(moneyTexts)
  const older = useTexts(olderTexts)
  const { typed, change, field, ofEntry } = useTyped(() => typedTip(tips))
  // Kept in state so that a redraw doesn't make a second entry with a saving state of its own.
  const [entry] = useState(() => newTipEntry(app, tips, ofEntry))
  const { saving } = entry
  const { shopId } = typed
  // That of a tip which was brought back: another one may be chosen by now, or none.
  const { dukaanein } = app.get(ShopSelectionProvider)
  // Set only where the shops differ: a tip brought back for shop 1 while shop 2 is chosen gives
  // the name of shop 1, which then stands in the head of the sheet.
  const sentName = shopId === tips.shopId ? undefined : dukaanein.get(shopId)
  // A blank or unreadable amount counts as 0, and at 0 the button below gets no `onSave`.
  const amount = readTypedRupees(typed.amount) ?? 0
  const { hasPool } = tips
  const add = async () => {
    if (!shopId) {
      onDone()
      return SnackbarHelper.showInfo(older.chooseShop)
    }
    // With any other outcome the sheet stays open and keeps what was typed.
    if ((await entry.save()) !== 'saved') return
    const text = formatWholeRupees(amount)
    const pools = tips.pools.value
    // The shop of a tip brought back comes first. Otherwise a pool is named only when there are
    // several to tell apart; with a single pool the message is just that ₹257 was added.
    const place = sentName ?? (pools && pools.length > 1 ? tips.pooledIn?.name : undefined)
    SnackbarHelper.showSuccess(place ? t.tipPooled(text, place) : t.tipAdded(text))
    onDone()
  }
  // The switch shows off when there is no pool, as the request would send it. While the saving is
  // locked it shows what was typed, even if the pool is gone by now.
  return (
    <div className={styles.page}>
      <SheetHead title={t.addTip}>{sentName && <p>{sentName}</p>}</SheetHead>
      <SureFields of={entry}>
        <CustomTextField
          label={older.amount}
          isLabelHidden
          prefix="₹"
          keyboard="numeric"
          filter="whole"
          testId="tip-amount"
          {...field('amount')}
        />
        <SwitchRow
          label={t.addToPool}
          sub={hasPool ? undefined : t.noPools}
          isOn={typed.addToPool && (hasPool || saving.locked)}
          disabled={!hasPool}
          testId="tip-pooled"
          onChange={(addToPool) => change({ addToPool })}
        />
      </SureFields>
      <SureButton
        of={saving}
        label={t.addTip}
        failed={t.tipNotAdded}
        testId="tip-save"
        errorTestId="tip-error"
        onSave={amount > 0 ? add : undefined}
      />
    </div>
  )
})
