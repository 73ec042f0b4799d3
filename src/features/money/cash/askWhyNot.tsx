import { useState } from 'react'
import { cashTexts } from '#data/money/cash/texts/index.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { V2Field } from '#kit/controls/Field.tsx'
import { FormError } from '#kit/layout/FormError.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { showV2Sheet } from '#kit/stack/showSheet.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './handover.module.css'

/**
 * Asks the user why he doesn't hand over the cash, to tell whoever asked for it. undefined: he has changed his mind.
 */
export const askWhyNot = (): Promise<string | undefined> => showV2Sheet<string>((close) => <ManaSheet onSend={close} />)

/** The button can be tapped without a reason, too: it then says that one is missing. */
function ManaSheet({ onSend }: { onSend: (reason: string) => void }) {
  const t = useTexts(cashTexts)
  const [typed, setTyped] = useState('')
  const [tries, setTries] = useState(0)
  const reason = typed.trim()
  const send = () => (reason ? onSend(reason) : setTries(tries + 1))
  return (
    <div className={styles.sheet}>
      <SheetHead title={t.whyDecline} />
      <V2Field
        label={t.whyDecline}
        isLabelHidden
        hint={t.reasonExample}
        lines={4}
        autoFocus
        value={typed}
        testId="v2-saunp-mana-kaaran"
        onChange={setTyped}
      />
      <FormError key={tries} text={tries > 0 && !reason ? t.writeReason : undefined} testId="v2-saunp-mana-galti" />
      <V2Button label={t.sendDecline} minHeight={54} testId="v2-saunp-mana-bhejo" onTap={send} />
    </div>
  )
}
