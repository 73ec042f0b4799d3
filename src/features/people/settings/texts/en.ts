/**
 * Holds the English texts of the settings, whose type the other languages are checked against. The
 * dotted keys are spelled like the names passed to configText.
 */
export default {
  languageExplained: 'Only for you. The others keep their own language.',
  'settings.log_bhejo': 'Send the log for support',
  'settings.log_galti': 'The log could not be sent. Try again.',
  logOut: 'Log out',
  logOutOfPhone: 'Log out of this phone?',
  logOutExplained: 'To come back, you will log in again with your phone number.',
  unsentStay: 'Some of your messages have not been sent. To send them, you will have to log in on this phone again.',
  yesLogOut: 'Yes, log out',
}
