/*
 * Covers the app with one of two views. During maintenance it shows the server's message, or a
 * text of its own when there is none, and a ring; otherwise Update names the versions and offers
 * the button that leads to the new one. The phone gives a heavy tap when the screen appears.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import type { Blocked } from '#core/update/AppVersionConfig.ts'
import { isOlderVersion } from '#core/update/versions.ts'
import { updateTexts } from '#features/update/texts/index.ts'
import { useLookForUpdate, useUpdate } from '#features/update/useUpdate.ts'
import { Button } from '#kit/controls/Button.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { Cover } from '#kit/stack/Cover.tsx'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import Forward from '~icons/ic/baseline-arrow-forward'
import Construction from '~icons/ic/baseline-construction'
import SystemUpdate from '~icons/ic/baseline-system-update'
import styles from './ForceUpdateScreen.module.css'

/** Covers the app while its version may not run, or while the server is being worked on. */
export function ForceUpdateScreen({ isMaintenance, config }: Blocked) {
  const t = useTexts(updateTexts)
  const { haptics } = useApp().platform
  useEffect(() => haptics.heavy(), [haptics])
  return (
    <Cover className={styles.screen}>
      <span className={styles.icon}>{isMaintenance ? <Construction /> : <SystemUpdate />}</span>
      <h1>{isMaintenance ? t.underMaintenance : t.updateRequired}</h1>
      {isMaintenance ? (
        <>
          <p>{config?.maintenanceMessage || t.maintenanceExplained}</p>
          <p className={styles.soon}>
            <Ring />
            {t.backSoon}
          </p>
        </>
      ) : (
        <Update config={config} />
      )}
    </Cover>
  )
}

/**
 * A component of its own, so that its hooks, which look for an update, don't run during
 * maintenance.
 */
const Update = observer(function Update({ config }: Pick<Blocked, 'config'>) {
  const t = useTexts(updateTexts)
  const { device } = useApp().platform
  // Without a config there is no store address to pass on. The button below is left out whenever
  // the hook gives nothing to call.
  const update = useUpdate(config?.storeUrl ?? '')
  // A required version is named just when it is newer than the running one: with 2.2.83 on the
  // phone, 9.0.0 is shown and 2.0.0 is not.
  const { minVersion = '' } = config ?? {}
  useLookForUpdate()
  return (
    <>
      <p>{t.newVersionOut}</p>
      <p className={styles.versions}>
        {t.currentVersion(device.appVersion)}
        {/* An update can be forced without naming a version. */}
        {isOlderVersion(device.appVersion, minVersion) && <span>{t.requiredVersion(minVersion)}</span>}
      </p>
      {update && (
        <div className={styles.button}>
          <Button label={t.updateNow} icon={<Forward />} haptic="medium" onTap={update} />
        </div>
      )}
    </>
  )
})
