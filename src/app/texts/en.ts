/**
 * English wording for the start, its faults and a full phone. The other languages are checked
 * against this object's type, so a changed key concerns them too.
 */
export default {
  tagline: "Your shop's accounts, on your phone",
  storageBlocked: 'Brevanto can’t keep anything on this phone',
  storageBlockedHint: 'Allow site data for this page in your browser’s settings, then try again.',
  insecureAddress: 'Brevanto only works on a secure address. Open the one that begins with https://',
  browserTooOld: 'This browser is too old for Brevanto. Update it, then open the app again.',
  phoneIsFull:
    'This phone is full. Delete some old videos, or you may have to log in again when you next open the app.',
  broken: 'Brevanto has stopped. Open it again.',
}
