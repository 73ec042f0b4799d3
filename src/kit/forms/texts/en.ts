/**
 * Holds the English words of the save forms; the Hindi and Hinglish texts are checked against the
 * type of this object when the program is compiled.
 */
export default {
  notKnownYet: 'Not known yet whether this was saved.',
  lostEarlier: 'Your last entry may have been saved.',
  comesBack: 'Open the form again to check.',
  lookFirst: 'Look in the list before you enter it again.',
  checkAgain: 'Check again',
  notSaved: 'Not saved. Try again.',
  notSavedNoNetwork: 'Not saved. Check your network and try again.',
  sentElsewhere:
    'Not saved. An entry was already sent from this form on this phone. Close the form, open it again and check.',
}
