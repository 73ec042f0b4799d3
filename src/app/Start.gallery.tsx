/*
 * Offers a button for each view that can cover the whole app, and shows the chosen one in place of
 * the buttons. The keys of views are both the labels and the possible values of the state, so a
 * new entry there brings its own button.
 */
import { useState } from 'react'
import { Button } from '#kit/controls/Button.tsx'
import { ForceUpdateScreen } from './ForceUpdateScreen.tsx'
import SessionExpiredNotice from './SessionExpiredNotice.tsx'
import { SplashScreen } from './SplashScreen.tsx'
import { StartFault } from './StartFault.tsx'

const config = {
  minVersion: '2.4.0',
  latestVersion: '2.4.0',
  forceUpdate: true,
  updateAvailable: true,
  maintenanceMode: false,
  storeUrl: '',
}

const views = {
  Splash: <SplashScreen />,
  'Session expired': <SessionExpiredNotice onClose={() => {}} />,
  'Update required': <ForceUpdateScreen isMaintenance={false} config={config} />,
  'Under maintenance': <ForceUpdateScreen isMaintenance />,
  'Storage blocked': <StartFault kind="storageBlocked" />,
  'No secure address': <StartFault kind="insecureAddress" />,
  'Old browser': <StartFault kind="browserTooOld" />,
  Broken: <StartFault kind="broken" />,
}

/** What covers the whole app. Each goes by itself after three seconds. */
export default function StartGallery() {
  const [shown, setShown] = useState<keyof typeof views>()
  const show = (name: keyof typeof views) => {
    setShown(name)
    // The timer is the way back to the buttons: the splash has none of its own, and the notice's
    // onClose does nothing here.
    setTimeout(() => setShown(undefined), 3000)
  }
  if (shown) return views[shown]
  return (
    <div style={{ display: 'grid', gap: 8 }}>
      {Object.keys(views).map((name) => (
        <Button key={name} kind="outlined" label={name} onTap={() => show(name as keyof typeof views)} />
      ))}
    </div>
  )
}
