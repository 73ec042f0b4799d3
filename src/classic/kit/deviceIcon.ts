/*
 * Chooses an icon for a session by searching its system and device names for known words. The
 * first match wins, and the general devices icon is left when nothing fits.
 */
import type { DeviceSession } from '#data/people/account/authRecords.ts'
import { ComputerIcon, PhoneIcon } from '#kit/icons.ts'
import DevicesIcon from '~icons/ic/baseline-devices'
import ApplePhoneIcon from '~icons/ic/baseline-phone-iphone'
import TabletIcon from '~icons/ic/baseline-tablet-android'
import AppleTabletIcon from '~icons/ic/baseline-tablet-mac'

/** Picks by what the session says of its system and its kind. */
export function deviceIcon({ osName, deviceType }: Pick<DeviceSession, 'osName' | 'deviceType'>) {
  // Lower case on both sides, so "Android" and "android" count alike.
  const [os, type] = [osName.toLowerCase(), deviceType.toLowerCase()]
  const isTablet = type.includes('tablet')
  if (os.includes('ios') || os.includes('macos')) return isTablet ? AppleTabletIcon : ApplePhoneIcon
  if (os.includes('android')) return isTablet ? TabletIcon : PhoneIcon
  // Stands after the android test, so a name with both "android" and "linux" gets a phone or
  // tablet.
  if (type.includes('desktop') || os.includes('windows') || os.includes('linux')) return ComputerIcon
  return DevicesIcon
}
