/** What the server says about the versions of the app. */
export interface AppVersionConfig {
  readonly minVersion: string
  readonly latestVersion: string
  readonly forceUpdate: boolean
  readonly updateAvailable: boolean
  readonly maintenanceMode: boolean
  readonly releaseNotes?: string
  readonly maintenanceMessage?: string
  readonly storeUrl: string
}

export type VersionCheckResult =
  'upToDate' | 'softUpdateAvailable' | 'forceUpdateRequired' | 'maintenanceMode' | 'checkFailed'
