import { observer } from 'mobx-react-lite'
import { BottomActionBar } from '#classic/kit/controls/BottomActionBar.tsx'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { useAskWhetherAnother } from '#kit/another/useAskWhetherAnother.ts'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { SaleEntryState } from './SaleEntryState.ts'
import { reviewSale, sendSale } from './submitSale.tsx'
import { saleEntryTexts } from './texts/index.ts'

interface Props {
  state: SaleEntryState
  shopName: string
  onSent: () => void
}

/** How far one has come, then the way on. Apart from the list, which would else be drawn anew with each digit. */
export const EntryFoot = observer(function EntryFoot({ state, shopName, onSent }: Props) {
  const app = useApp()
  const t = useTexts(saleEntryTexts)
  const { send } = useTexts(commonTexts)
  const { saving } = state.sale
  // It stays open whatever he answers: a correction has no draft, and all that he has typed would be gone with one tap.
  useAskWhetherAnother(saving)
  const { enteredCount: done } = state
  const total = state.visible.length
  const end = (isSent: boolean) => isSent && onSent()
  const review = async () => end(await reviewSale(app, state, shopName))
  if (saving.state !== 'idle' && !(saving.state === 'refused' && state.isChanged)) {
    const again = async () => end(await sendSale(app, state))
    return (
      <PageFoot>
        <SureButton of={saving} label={send} testId="sale-again" onSave={again} />
      </PageFoot>
    )
  }
  const isDone = total > 0 && done === total
  if (state.isScrolledDown && !isDone) return null
  return (
    <BottomActionBar
      label={t.review}
      testId="sale-review"
      onTap={state.step ? undefined : review}
      done={done}
      total={total}
      progressLabel={isDone ? undefined : `${done}/${total}`}
      hint={total > 0 ? t.zeroIfUnsold : undefined}
    />
  )
})
