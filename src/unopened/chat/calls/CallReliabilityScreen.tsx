/*
 * Tells whether notifications are permitted, and offers a button to turn them on or check again.
 * The permission is read from the platform through a `Load`, and the summary, the icons and the
 * button's label all follow from that one value. The button enables push and then reads the
 * permission again, which redraws the screen.
 */
import { observer } from 'mobx-react-lite'
import { Page } from '#classic/kit/layout/Page.tsx'
import { Load } from '#core/async/Load.ts'
import { FCMService } from '#data/chat/push/FCMService.ts'
import { PrimaryButton } from '#kit/controls/Button.tsx'
import { BellIcon, CancelledIcon, CheckCircleIcon, CheckedSealIcon, TuneIcon, WarningIcon } from '#kit/icons.ts'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import shared from '#kit/theme/shared.module.css'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './calls.module.css'
import { olderCallTexts } from './texts/index.ts'

/** Of all that an installed app may ask for, a browser has only the notifications. */
export default observer(function CallReliabilityScreen({ close }: ScreenProps<object>) {
  const push = useApp().get(FCMService)
  const t = useTexts(olderCallTexts)
  // The empty list keeps one `Load` for as long as the screen is open, so the refresh and the
  // button renew the same value.
  const permission = useLoad((app) => new Load(app, () => app.platform.push.permission()), [])
  // The order counts: read before `enable` has finished, the permission could still be the old
  // one. If `enable` throws, nothing is read again.
  const fix = async () => {
    await push.enable()
    await permission.load()
  }
  return (
    <Page title={t.callReliability} onBack={close} pad="16px 16px 28px" onRefresh={permission.load}>
      <LoadView of={permission}>
        {(permission) => {
          // Any other answer counts as off, whether somebody refused or was never asked.
          const isGranted = permission === 'granted'
          const [Sum, Mark] = isGranted ? [CheckedSealIcon, CheckCircleIcon] : [WarningIcon, CancelledIcon]
          // `|| undefined` below leaves `data-good` out altogether; a plain false would be written
          // as "false", and a style that asks for the attribute's presence would still match. The
          // button does the same under both labels.
          return (
            <div className={shared.stack16}>
              <p className={styles.sum} data-good={isGranted || undefined}>
                <Sum width={28} height={28} />
                {isGranted ? t.allGood : t.someOff}
              </p>
              <div className={styles.tile}>
                <BellIcon width={24} />
                <span className={styles.words}>
                  <b>{t.notifications}</b>
                  <span className={styles.facts}>{t.notificationsWhy}</span>
                </span>
                <span className={styles.mark} data-good={isGranted || undefined}>
                  <Mark width={24} />
                </span>
              </div>
              <PrimaryButton icon={<TuneIcon />} label={isGranted ? t.checkAgain : t.turnOn} onTap={fix} />
              <p className={styles.hint}>{t.hint}</p>
            </div>
          )
        }}
      </LoadView>
    </Page>
  )
})
