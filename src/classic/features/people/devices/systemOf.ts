import type { DeviceSession } from '#data/people/account/authRecords.ts'

/** "Android 13"; '' when the phone hasn't told. */
export const systemOf = ({ osName, osVersion }: DeviceSession): string => osName && `${osName} ${osVersion}`.trim()
