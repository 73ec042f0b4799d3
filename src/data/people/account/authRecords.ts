/*
 * Turns the server's snake_case answers about signing in into typed records, and the phone's
 * details into the keys the server expects. The types are derived from the readers, so a change to
 * a reader changes its type as well. A required field that is missing makes a reader throw, while
 * many optional ones get a default or stay undefined. `readVerifyOtpResponse` also works out the
 * flags by which callers decide whether to store a login.
 */
import type { JsonFields } from '#core/json/JsonFields.ts'
import type { DeviceInfo } from '#platform/device/Device.ts'

export type UserModel = ReturnType<typeof readUser>

/**
 * Without an id or a role there is no usable user, so those two throw. Missing names become empty
 * text, and a missing `is_active` counts as active.
 */
export const readUser = (user: JsonFields) => ({
  id: user.required('text', 'id'),
  username: user.text('username') ?? '',
  email: user.text('email') ?? '',
  firstName: user.text('first_name') ?? '',
  lastName: user.text('last_name') ?? '',
  role: user.required('text', 'role'),
  phone: user.text('phone'),
  tenantId: user.anyText('tenant_id'),
  tenantName: user.text('tenant_name'),
  profileImage: user.text('profile_image'),
  tagLine: user.text('tag_line'),
  isActive: user.flag('is_active') ?? true,
  createdAt: user.dateTime('created_at'),
})

/** The user of an answer that signs in; his tenant stands beside him there. */
export function readSignedInUser(answer: JsonFields): UserModel | undefined {
  const user = answer.object('user', readUser)
  const tenant = answer.object('tenant', (fields) => ({ id: fields.anyText('id'), name: fields.anyText('name') ?? '' }))
  // A tenant counts once it has an id, and then replaces both tenant fields of the user: user
  // tenant '3' beside tenant 7 gives '7'. Otherwise the user keeps his own, and without a user the
  // answer is undefined.
  return user && tenant?.id !== undefined ? { ...user, tenantId: tenant.id, tenantName: tenant.name } : user
}

export type VerifyOtpResponse = ReturnType<typeof readVerifyOtpResponse>

export function readVerifyOtpResponse(answer: JsonFields) {
  // nobody keeps it, but a date that can't be read means that the answer is broken
  answer.dateTime('expires_at')
  const token = answer.text('token')
  const user = readSignedInUser(answer)
  const purpose = answer.text('purpose')
  // `isLogin` and `needsRegistration` can't both be true, as one needs a token and the other its
  // absence. Both are false when a second factor is asked for without a token, so test the flag
  // you mean and don't infer it from the other.
  return {
    token,
    user,
    purpose,
    refreshToken: answer.text('refresh_token'),
    message: answer.text('message'),
    sessionId: answer.text('session_id'),
    registrationToken: answer.text('registration_token'),
    requires2fa: answer.isTrue('requires_2fa'),
    pendingToken: answer.text('pending_token'),
    isLogin: token !== undefined && user !== undefined,
    needsRegistration: purpose === 'registration' && token === undefined,
  }
}

export type SendOtpResponse = ReturnType<typeof readSendOtpResponse>

export function readSendOtpResponse(answer: JsonFields) {
  // Read for the check alone: an answer without a readable time of sending throws, though the
  // value isn't passed on.
  answer.required('dateTime', 'otp_sent_at')
  return {
    message: answer.required('text', 'message'),
    expiresAt: answer.required('dateTime', 'expires_at'),
    sessionId: answer.required('text', 'session_id'),
  }
}

/** One phone on which the user is signed in. */
export type DeviceSession = ReturnType<typeof readDeviceSession>

/**
 * Used for the list of sessions and for the refusal of a phone too many, whose keys differ: the id
 * may come as `session_id` or `id`. A missing `is_active` counts as active, a missing `is_current`
 * as not current.
 */
const readDeviceSession = (session: JsonFields) => ({
  id: session.anyText('session_id', 'id') ?? '',
  deviceId: session.anyText('device_id') ?? '',
  deviceName: session.anyText('device_name') ?? 'Unknown Device',
  deviceType: session.anyText('device_type') ?? 'mobile',
  osName: session.anyText('os_name') ?? '',
  osVersion: session.anyText('os_version') ?? '',
  appVersion: session.anyText('app_version') ?? '',
  ipAddress: session.anyText('ip_address'),
  loginLocation: session.anyText('login_location'),
  lastActiveAt: session.anyDateTime('last_active_at'),
  loginAt: session.anyDateTime('login_at'),
  createdAt: session.anyDateTime('created_at'),
  isCurrent: session.isTrue('is_current'),
  isActive: session.value('is_active') !== false,
})

export type DeviceSessionsResponse = ReturnType<typeof readDeviceSessionsResponse>

/**
 * Without a count from the server the limit is taken as 2, the same as in `readDeviceLimitError`;
 * change them together.
 */
export const readDeviceSessionsResponse = (answer: JsonFields) => ({
  sessions: answer.list('sessions', readDeviceSession, 'skip'),
  maxDevices: answer.anyWhole('max_devices') ?? 2,
  activeCount: answer.anyWhole('active_count') ?? 0,
})

export type DeviceLimitError = ReturnType<typeof readDeviceLimitError>

/**
 * Has to cope with an empty answer, since `ask` calls it for any 409: `{}` gives the error
 * 'device_limit_reached', no devices and a limit of 2. The list is taken from `active_sessions` if
 * that key is there, else from `active_devices`. The `error` text also becomes the message of
 * `DeviceLimitException`.
 */
export const readDeviceLimitError = (answer: JsonFields) => ({
  error: answer.anyText('error') ?? 'device_limit_reached',
  message: answer.anyText('message'),
  activeDevices: answer.anyList(
    answer.value('active_sessions') === undefined ? 'active_devices' : 'active_sessions',
    readDeviceSession,
  ),
  maxDevices: answer.wholeNumber('max_devices') ?? 2,
})

/** This phone, as every call that signs in names it. */
export const deviceKeys = (device: DeviceInfo) => ({
  device_id: device.deviceId,
  device_name: device.deviceName,
  device_type: device.deviceType,
  os_name: device.osName,
  os_version: device.osVersion,
  app_version: device.appVersion,
})
