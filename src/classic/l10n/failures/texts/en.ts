/**
 * Sentences for each kind of failure. Their keys are also the keys of `SAID` in failureText.ts, so
 * a new one needs an entry there. For English readers `failureText` returns the call's own words
 * before it looks here.
 */
export default {
  offline: 'No internet connection. Please check your network.',
  timeout: 'Request timed out. Please try again.',
  busy: 'Server is temporarily unavailable. Please try again in a moment.',
  tooMany: 'Too many requests. Please wait a moment and try again.',
  logInAgain: 'Session expired. Please login again.',
  notAllowed: 'Access denied. Please check your permissions.',
  notAvailable: 'Service not available. Please try again later.',
  wrongInput: 'Invalid request. Please check your input and try again.',
  photosTooLarge: 'Images too large. Keep each under 10 MB.',
  readingGone: 'Job not found — it may have been cleaned up',
  other: 'Something went wrong. Please try again.',
}
