/*
 * Turns what a browser tells about itself into a device name and system, falling back step by step
 * as it tells less.
 */
import type { DeviceInfo } from './Device.ts'

interface PhoneData {
  readonly model?: string
  readonly platformVersion?: string
}
interface BrowserData {
  readonly brands: readonly { readonly brand: string }[]
  readonly platform: string
  getHighEntropyValues(hints: string[]): Promise<PhoneData>
}
type Described = Pick<DeviceInfo, 'deviceName' | 'osName' | 'osVersion'>

/** What people see in their list of signed-in devices. */
export async function describeBrowser(browser: {
  readonly userAgent: string
  readonly userAgentData?: BrowserData
}): Promise<Described> {
  const data = browser.userAgentData
  if (!data?.platform) {
    // Takes the text in the first brackets, or nothing when there are none.
    const [, system = ''] = /\(([^)]*)\)/.exec(browser.userAgent) ?? []
    return { deviceName: 'Unknown Device', osName: 'android', osVersion: system }
  }
  // A refusal counts as knowing no details, so that the description never fails for it.
  const more = await data.getHighEntropyValues(['model', 'platformVersion']).catch((): PhoneData => ({}))
  // A desktop may give an empty model, which `||` passes over and `??` would keep.
  return {
    deviceName: more.model || `${brandOf(data)} on ${data.platform}`,
    osName: data.platform,
    osVersion: more.platformVersion?.replace(/(\.0)+$/, '') ?? '',
  }
}

/** Browsers name their engine too, and one brand that doesn't exist. */
function brandOf({ brands }: BrowserData): string {
  const real = brands.map(({ brand }) => brand).filter((brand) => !/not.*brand/i.test(brand))
  // 'Chromium' is named only when no other real brand is left.
  return real.find((brand) => brand !== 'Chromium') ?? real[0] ?? 'Browser'
}
