import type { JsonFields, JsonObject } from '../json/JsonFields.ts'

/** What the server says about the versions of the app. */
export interface AppVersionConfig {
  readonly minVersion: string
  readonly latestVersion: string
  readonly forceUpdate: boolean
  readonly updateAvailable: boolean
  readonly maintenanceMode: boolean
  readonly releaseNotes?: string | undefined
  readonly maintenanceMessage?: string | undefined
  readonly storeUrl: string
}

export type VersionCheckResult =
  'upToDate' | 'softUpdateAvailable' | 'forceUpdateRequired' | 'maintenanceMode' | 'checkFailed'

/** Why the app must wait. */
export interface Blocked {
  readonly isMaintenance: boolean
  readonly config?: AppVersionConfig | undefined
}

/** A field of another kind than agreed makes the whole answer worthless. */
export const readAppVersionConfig = (e: JsonFields): AppVersionConfig => ({
  minVersion: e.text('min_version') ?? '0.0.0',
  latestVersion: e.text('latest_version') ?? '0.0.0',
  forceUpdate: e.flag('force_update') ?? false,
  updateAvailable: e.flag('update_available') ?? false,
  maintenanceMode: e.flag('maintenance_mode') ?? false,
  releaseNotes: e.text('release_notes'),
  maintenanceMessage: e.text('maintenance_message'),
  storeUrl: e.text('store_url') ?? '',
})

/** As the phone keeps it: in the server's own words. */
export const appVersionJson = (config: AppVersionConfig): JsonObject => ({
  min_version: config.minVersion,
  latest_version: config.latestVersion,
  force_update: config.forceUpdate,
  update_available: config.updateAvailable,
  maintenance_mode: config.maintenanceMode,
  release_notes: config.releaseNotes,
  maintenance_message: config.maintenanceMessage,
  store_url: config.storeUrl,
})
