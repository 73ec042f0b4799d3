import { observer } from 'mobx-react-lite'
import { SupportService } from '#classic/data/people/support/SupportService.ts'
import { Button } from '#kit/controls/Button.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { TouchIcon } from '#kit/icons.ts'
import { TopStrip } from '#kit/stack/TopStrip.tsx'
import { useApp } from '#l10n/useApp.ts'
import { askToStop } from './askToStop.tsx'
import styles from './overlay.module.css'

const SHARED = 'Screen sharing on — support can see your screen'

/** Over all pages of the app: where the agent points, that he sees the screen, and what he asks for. */
export const SupportPointerOverlay = observer(function SupportPointerOverlay() {
  const support = useApp().get(SupportService)
  const { session, screenConsent, controlConsent, controlRequested, pointer } = support
  if (!session) return null
  return (
    <>
      {screenConsent && (
        <TopStrip label={SHARED}>
          <div className={styles.strip}>
            <div className={styles.bar} data-testid="support-sharing">
              <i className={styles.dot} aria-hidden="true" />
              <span>{SHARED}</span>
              <Tap className={styles.stop} data-reach testId="support-stop" onTap={() => askToStop(support)}>
                Stop
              </Tap>
            </div>
          </div>
        </TopStrip>
      )}
      {controlRequested && !controlConsent && <ControlRequestPrompt support={support} />}
      {pointer.at && (
        <span
          className={styles.ring}
          style={{ left: `${pointer.at.x * 100}%`, top: `${pointer.at.y * 100}%` }}
          data-testid="support-pointer"
          aria-hidden="true"
        />
      )}
    </>
  )
})

const ControlRequestPrompt = ({ support }: { support: SupportService }) => (
  <section className={styles.prompt} data-look="older" role="alert" data-testid="support-request">
    <TouchIcon width={28} height={28} aria-hidden="true" />
    <p>
      <b>{support.agentName || 'The support agent'} wants to control your screen</b>
      They can point, scroll and go back. You can stop anytime.
    </p>
    <div className={styles.answers}>
      <Button look="older" kind="text" label="Deny" testId="support-deny" onTap={support.denyControlRequest} />
      <Button look="older" label="Allow" testId="support-allow" onTap={support.allowControl} />
    </div>
  </section>
)
