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
import { useWork } from '#kit/forms/useWork.ts'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { useWhileOpen } from '#kit/stack/useLayer.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { moneyTexts } from '../texts/index.ts'
import styles from './tips.module.css'

/** The sheet stays until the server has the tip. */
export const showAddTip = (tips: TipsState): Promise<void> =>
  showSheet((close) => <AddTip tips={tips} onDone={() => close()} />)

const AddTip = observer(function AddTip({ tips, onDone }: { tips: TipsState; onDone: () => void }) {
  const t = useTexts(moneyTexts)
  const older = useTexts(olderTexts)
  const [sure] = useState(tips.newTip)
  const { saving } = sure
  const [typed, type] = useState('')
  const [addToPool, setAddToPool] = useState(true)
  /** The shop of a tip that was brought back: another one may be chosen by now, or none. */
  const [sentFor, setSentFor] = useState<string>()
  const sentName = useApp()
    .get(ShopSelectionProvider)
    .dukaanein.get(sentFor ?? '')
  const work = useWork(() => ({ typed, addToPool }))
  const amount = readTypedRupees(typed) ?? 0
  const pools = tips.pools.value
  // Without one it would be in no pool, and shared out by nobody.
  const hasPool = pools?.length !== 0
  const isPooled = addToPool && (hasPool || saving.locked)
  useWhileOpen(() => {
    // What was on its way when the app ended.
    void sure.bringBack().then((sent) => {
      if (!sent) return
      type(`${sent.amount}`)
      setAddToPool(sent.addToPool)
      setSentFor(sent.shopId)
    })
  })
  const add = async () => {
    const shopId = sentFor ?? tips.shopId
    if (!shopId) {
      onDone()
      return SnackbarHelper.showInfo(older.chooseShop)
    }
    const pool = await tips.add(sure, { shopId, amount, addToPool: isPooled })
    if (!pool) return
    const text = formatWholeRupees(amount)
    const isNamed = pool !== 'none' && pools && pools.length > 1
    const place = sentName ?? (isNamed ? pool.name : undefined)
    SnackbarHelper.showSuccess(place ? t.tipPooled(text, place) : t.tipAdded(text))
    onDone()
  }
  return (
    <div className={styles.page}>
      <SheetHead title={t.addTip}>{sentName && <p>{sentName}</p>}</SheetHead>
      <SureFields of={saving} work={work}>
        <CustomTextField
          label={older.amount}
          isLabelHidden
          prefix="₹"
          keyboard="numeric"
          filter="whole"
          value={typed}
          testId="tip-amount"
          onChange={type}
        />
        <SwitchRow
          label={t.addToPool}
          sub={hasPool ? undefined : t.noPools}
          isOn={isPooled}
          disabled={!hasPool}
          testId="tip-pooled"
          onChange={setAddToPool}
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
