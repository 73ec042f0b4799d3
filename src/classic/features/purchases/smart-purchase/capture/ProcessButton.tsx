/*
 * Renders the button that starts the reading of a purchase, and the sheet that asks once more
 * before it. The button works only when there is at least one bill page and one gate pass page. A
 * tap opens the sheet, the sheet closes with an answer, and only a yes calls the state's read.
 * Both parts observe the same state, so counts and labels follow it.
 */
import { observer } from 'mobx-react-lite'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { LockIcon, SparkleIcon } from '#kit/icons.ts'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import shared from '#kit/theme/shared.module.css'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { PurchaseEntryState } from '../PurchaseEntryState.ts'
import styles from './capture.module.css'
import { usePurchaseWords } from './usePurchaseWords.ts'

/** Below the form: says which paper is missing, and then has both read. */
export const ProcessButton = observer(function ProcessButton({ state }: { state: PurchaseEntryState }) {
  const { configText } = useApp().get(Bhasha)
  const { bills, gatePasses } = state
  // The bill is asked for first: with neither paper there, the label speaks of the bill, and of
  // the gate pass only once a bill page exists.
  const missing =
    bills.length === 0 ? 'purchase.missing_bill' : gatePasses.length === 0 ? 'purchase.missing_gate_pass' : undefined
  const Sign = missing ? LockIcon : SparkleIcon
  // A sheet closed without a value counts as a no, like the cancel button. The reading isn't
  // awaited, so this handler ends as soon as it has begun.
  const ask = async () => {
    const answer = await showSheet<boolean>((close) => <AskToRead state={state} close={close} />)
    if (answer) void state.read()
  }
  return (
    <PageFoot>
      <CustomButton
        icon={<Sign width={20} />}
        label={configText(missing ?? 'purchase.process')}
        haptic="light"
        busy={state.adding !== undefined}
        testId="purchase-process"
        onTap={missing ? undefined : ask}
      />
    </PageFoot>
  )
})

/** The last look at what was photographed. */
const AskToRead = observer(function AskToRead(props: { state: PurchaseEntryState; close: (yes?: boolean) => void }) {
  const { state, close } = props
  const { configText } = useApp().get(Bhasha)
  const { cancel } = useTexts(commonTexts)
  const words = usePurchaseWords(state)
  // With 2 bill pages and 1 gate pass page the text gets bills 2, passes 1 and total 3.
  const [bills, passes] = [state.bills.length, state.gatePasses.length]
  const counts = configText('purchase.image_counts', { bills, passes, total: bills + passes })
  return (
    <div className={styles.ask}>
      <SheetHead title={configText('purchase.process_title')} />
      <p className={shared.chips8} data-testid="purchase-chips">
        {[counts, words.category, words.dayMonth, configText('purchase.invoice')].map((word) => (
          <Tag key={word} label={word} />
        ))}
      </p>
      <CustomButton
        icon={<SparkleIcon />}
        label={configText('purchase.extract')}
        testId="purchase-extract"
        onTap={() => close(true)}
      />
      <CustomButton kind="text" label={cancel} onTap={() => close(false)} />
    </div>
  )
})
