/*
 * Shows a strip that recommends a newer version, with a button to update and one to close it. The
 * configuration decides whether there is anything to recommend, and UpdateSnooze whether the user
 * has put that version off. Closing it stores an end time for this version only: 24 hours, unless
 * the rule gives a whole number from 1 to 720. A different recommended version therefore shows
 * again at once.
 */
import { observer } from 'mobx-react-lite'
import { AppConfig } from '#core/config/AppConfig.ts'
import { languageTags } from '#core/config/languages.ts'
import { recommendedVersionOf, releaseNotesFor, updateHaalFor, updateUrlOf } from '#core/update/updatePolicy.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { CloseIcon } from '#kit/icons.ts'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import SystemUpdate from '~icons/ic/baseline-system-update'
import styles from './UpdateBanner.module.css'
import { UpdateSnooze } from './UpdateSnooze.ts'
import { useUpdate } from './useUpdate.ts'

/** Recommends a newer version, in one strip. Without one, or when it was closed, it takes no room. */
export default observer(function UpdateBanner() {
  const app = useApp()
  const config = app.get(AppConfig)
  const { language, configText } = app.get(Bhasha)
  const snooze = app.get(UpdateSnooze)
  // This hook has to stay above the early return, since React needs the same hooks on each render.
  const update = useUpdate(updateUrlOf(config))
  const version = recommendedVersionOf(config)
  if (updateHaalFor(config, app.platform.device.appVersion) !== 'soft' || snooze.isSnoozed(version)) return null

  // A truthy result from update ends the tap. Otherwise the user is told that it didn't open, and
  // gets the address of the download page to go there himself.
  const tap = () => {
    if (update?.()) return
    const text = configText('sdui.update.open_failed', { pata: __DOWNLOAD_PAGE__ })
    snack(text, { tone: 'error', testId: 'appcfg-update-banner-failed' })
  }
  // The close button shows only an icon, so this text serves as its tooltip and as its name for
  // screen readers.
  const later = configText('sdui.update.later')
  return (
    <div className={styles.banner} data-testid="appcfg-update-banner">
      <SystemUpdate />
      <p>{releaseNotesFor(config, languageTags[language]) ?? configText('sdui.update.banner')}</p>
      {update && (
        <Tap className={styles.update} testId="appcfg-update-banner-update" onTap={tap}>
          {configText('sdui.update.btn')}
        </Tap>
      )}
      <Tap
        className={styles.close}
        title={later}
        aria-label={later}
        testId="appcfg-update-banner-close"
        onTap={() => snooze.snooze(version, config.reviewAction('update.soft_banner'))}
      >
        <CloseIcon />
      </Tap>
    </div>
  )
})
