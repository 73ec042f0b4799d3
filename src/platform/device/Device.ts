export interface DeviceInfo {
  readonly deviceId: string
  readonly deviceName: string
  readonly deviceType: 'mobile'
  readonly osName: string
  readonly osVersion: string
  readonly appVersion: string
}

export interface Device {
  readonly appVersion: string
  readonly appBuild: string
  /** The processor build of an installed package; a web app has none. */
  readonly abiName: string
  /** One id for each phone, used by sign-in, push, calls and logs alike. Rejects while the store can't be read. */
  deviceId(): Promise<string>
  info(): Promise<DeviceInfo>
}
