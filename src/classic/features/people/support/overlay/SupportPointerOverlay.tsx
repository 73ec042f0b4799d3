/*
 * Draws what a running support session lays over the app: the sharing strip, the agent's request
 * for control and the ring where he points. Everything shown is read from the one SupportService,
 * and the taps go back to it. Allow and deny call it directly, while stop goes through askToStop,
 * which ends the session only after a yes.
 */
import { observer } from 'mobx-react-lite'
import { SupportService } from '#data/people/support/SupportService.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { TouchIcon } from '#kit/icons.ts'
import { TopStrip } from '#kit/stack/TopStrip.tsx'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { supportTexts } from '../texts/index.ts'
import { askToStop } from './askToStop.tsx'
import styles from './overlay.module.css'

/** Over all pages of the app: where the agent points, that he sees the screen, and what he asks for. */
export const SupportPointerOverlay = observer(function SupportPointerOverlay() {
  const t = useTexts(supportTexts)
  const app = useApp()
  const support = app.get(SupportService)
  const { session, screenConsent, controlConsent, controlRequested, pointer } = support
  // Stands below the hooks, so that their order is the same with and without a session.
  if (!session) return null
  // The three parts don't depend on each other. `pointer.at` holds shares of the width and height,
  // not pixels: x 0.25 and y 0.5 become left 25% and top 50%, whatever the size of the screen.
  return (
    <>
      {screenConsent && (
        <TopStrip label={t.sharingOn}>
          <div className={styles.strip}>
            <div className={styles.bar} data-testid="support-sharing">
              <i className={styles.dot} aria-hidden="true" />
              <span>{t.sharingOn}</span>
              <Tap className={styles.stop} data-reach testId="support-stop" onTap={() => askToStop(app, support)}>
                {t.stop}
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

/**
 * Has no open or closed state of its own: it goes once the service withdraws the request or has
 * the consent. Both answers are handed over as bare functions, so the service must keep them
 * bound.
 */
function ControlRequestPrompt({ support }: { support: SupportService }) {
  const t = useTexts(supportTexts)
  return (
    <section className={styles.prompt} data-look="older" role="alert" data-testid="support-request">
      <TouchIcon width={28} />
      <p>
        <b>{t.asksForControl(support.agentName || t.theAgent)}</b>
        {t.controlExplained}
      </p>
      <div className={styles.answers}>
        <CustomButton kind="text" label={t.deny} testId="support-deny" onTap={support.denyControlRequest} />
        <CustomButton label={t.allow} testId="support-allow" onTap={support.allowControl} />
      </div>
    </section>
  )
}
