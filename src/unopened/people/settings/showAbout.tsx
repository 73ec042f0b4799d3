/*
 * Shows an about dialog through `tell`, with the app's version and build, a fixed description, and
 * links to the website. The version text comes from the device part of the platform, and the same
 * formatter is exported for use elsewhere. The links depend on the first configured web host:
 * without one that whole block is left out.
 */
import { tell } from '#classic/kit/stack/tell.tsx'
import type { App } from '#core/App.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CheckCircleIcon, GlassIcon, GlobeIcon } from '#kit/icons.ts'
import styles from './settings.module.css'

/** "2.2.83 (2561)" */
export const versionOf = ({ platform: { device } }: App): string => `${device.appVersion} (${device.appBuild})`

/**
 * Each text doubles as the React key of its row, so no two may be the same.
 */
const FEATURES = [
  '📦 Complete Inventory Management',
  '💰 Point of Sale (POS) System',
  '📊 Sales & Analytics Reports',
  '👥 Customer Management',
  '🏪 Multi-Shop Support',
  '💵 Expense Tracking',
  '🔒 Secure & Reliable',
]

export const showAbout = (app: App) => {
  // An empty host list leaves `site` undefined. The check on `site` below then hides all three
  // buttons, which keeps `visit` from opening an address ending in "undefined".
  const [site] = __WEB_HOSTS__
  // Its papers have no addresses of their own that we know of.
  const visit = () => app.platform.links.open(`https://${site}`)
  return tell(
    'Brevanto',
    <div className={styles.about}>
      <p>{versionOf(app)}</p>
      <h3>About</h3>
      <p>
        Brevanto is a comprehensive liquor store management solution designed to streamline your business operations.
        Manage inventory, track sales, handle customers, and analyze your business performance all in one place.
      </p>
      <h3>Key Features</h3>
      <ul>
        {FEATURES.map((feature) => (
          <li key={feature}>
            <CheckCircleIcon width={18} />
            {feature}
          </li>
        ))}
      </ul>
      <h3>Developed By</h3>
      <p>{'The Brevanto team\nAll rights reserved.'}</p>
      {site && (
        <>
          <div className={styles.papers}>
            <CustomButton kind="text" label="Privacy Policy" onTap={visit} />
            <CustomButton kind="text" label="Terms of Service" onTap={visit} />
          </div>
          <CustomButton kind="text" icon={<GlobeIcon />} label={site} onTap={visit} />
        </>
      )}
    </div>,
    {
      icon: (
        <span className={styles.mark} aria-hidden="true">
          <GlassIcon width={28} />
        </span>
      ),
      button: 'Close',
      testId: 'about',
    },
  )
}
