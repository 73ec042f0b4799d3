/*
 * Tells what a deletion takes and what it leaves, and starts it through a DeleteAccountState that
 * belongs to this mounted screen. The state asks for a yes and sends the request; its busy, error
 * and done come back through the observer and redraw the page. Once done is set, the explanation
 * and both buttons give way to a note, until the page goes with the session.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, useState } from 'react'
import { V2Button } from '#kit/controls/Button.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { CheckCircleIcon, DeleteIcon, ShopIcon, WarningIcon } from '#kit/icons.ts'
import { FormError } from '#kit/layout/FormError.tsx'
import { V2Page } from '#kit/layout/V2Page.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useBusy } from '#kit/stack/useLayer.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './DeleteAccountScreen.module.css'
import { DeleteAccountState } from './DeleteAccountState.ts'

/** What goes with an account, what stays with the shop, and the way to delete it. */
export default observer(function DeleteAccountScreen({ close }: ScreenProps<object>) {
  const app = useApp()
  // Made once per mount: a second try has to find the same state, which remembers that an earlier
  // one may have reached the server.
  const [state] = useState(() => new DeleteAccountState(app))
  const { configText } = app.get(Bhasha)
  const { busy, error } = state.deletion
  useBusy(busy)
  // While the request runs, neither the back arrow nor the second button gets a way out.
  const leave = busy ? undefined : () => close()
  return (
    <V2Page title={configText('account.delete.title')} onBack={leave}>
      <div className={styles.page}>
        {state.done ? (
          <Done text={state.done} />
        ) : (
          <>
            <WarningIcon className={styles.warning} />
            <h2 className={styles.head}>{configText('account.delete.head')}</h2>
            <Line icon={<DeleteIcon className={styles.goes} />} text={configText('account.delete.mitega')} />
            <Line icon={<ShopIcon className={styles.stays} />} text={configText('account.delete.rahega')} />
            <FormError text={error} testId="khata-mitao-galti" />
            <V2Button
              label={configText('account.delete.btn')}
              minHeight={54}
              busy={busy}
              testId="khata-mitao"
              onTap={state.ask}
            />
            <V2Button
              label={configText('account.delete.nahi')}
              outlined
              minHeight={54}
              testId="khata-mitao-wapas"
              onTap={leave}
            />
          </>
        )}
      </div>
    </V2Page>
  )
})

const Line = ({ icon, text }: { icon: ReactNode; text: string }) => (
  <p className={styles.line}>
    {icon}
    <span>{text}</span>
  </p>
)

/**
 * The ring turns because done is set before the logout and the clearing of the phone, which still
 * run.
 */
const Done = ({ text }: { text: string }) => (
  <>
    <CheckCircleIcon className={styles.done} />
    <p className={styles.doneText} role="status">
      {text}
    </p>
    <div className={styles.ring}>
      <Ring size={24} />
    </div>
  </>
)
