/**
 * English texts for codes by SMS, and the measure for the other languages: `phoneCodeTexts` takes
 * its type from here and each translation is checked against it, so a new key belongs in all of
 * them.
 */
export default {
  codeBySms: 'OTP received by SMS',
  sixDigitsNeeded: 'Enter the 6-digit code',
  wrongCode: 'Wrong code — please enter it again',
  codeExpired: 'The code has expired — ask for a new code',
  numberLooksWrong: "This number doesn't look right — check the 10-digit mobile number",
  tooManyAttempts: 'Too many attempts — please try again after some time',
  smsLimit: 'The SMS limit has been reached — please try again later',
  numberBlocked: 'This registration is not valid, or this number is blocked — please contact support',
  codeNotSent: "Couldn't send the code — please try again in a moment",
  notSetUp: 'Logging in is not set up in this app yet — please contact support',
}
