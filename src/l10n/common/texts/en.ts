/**
 * English words that many screens share, and the pattern for the other languages' texts of this
 * area. Most are plain strings; those with a value are functions, so that each language can place
 * it where its grammar wants it. A key with a dot can also be looked up by that name and replaced
 * by the server, so it must not occur in another area.
 */
export default {
  // Actions
  later: 'Later',
  search: 'Search',
  clearSearch: 'Clear search',
  noMatches: 'No matches',
  done: 'Done',
  back: 'Back',
  continue: 'Continue',
  add: 'Add',
  send: 'Send',
  edit: 'Edit',
  /** What is written of a person, a shop or goods. */
  editDetails: 'Edit',
  refresh: 'Refresh',
  close: 'Close',
  cancel: 'Cancel',
  remove: 'Remove',
  tryAgain: 'Try again',

  // Errors
  couldNotLoad: "Couldn't load",
  noInternet: 'No internet connection — check your network and try again',

  // Subjects
  sales: 'Sales',
  stock: 'Stock',
  chat: 'Chat',

  // Sending
  open: 'Open',
  retry: 'Retry',
  notSent: 'Not sent',
  sendAgain: 'Send again',
  processing: 'Please wait…',
  sending: 'Sending…',

  // Signing in and out
  login: 'Login',

  // Codes by SMS
  requestsPaused: (seconds: number) =>
    `Requests paused for ${seconds} s. You may need to wait longer before a code can be sent.`,
  // The short "s" fits 1 as well as 30, so no plural is needed.
  resendIn: (seconds: number) => `You can resend in ${seconds} s`,

  // Home
  home: 'Home',
  'settings.profile': 'Profile',
  all: 'All',
  // Takes the names already joined into one text.
  yourShops: (shops: string) => `Your shops: ${shops}`,

  // Settings
  settings: 'Settings',
  openSettings: 'Open settings',
  chooseLanguage: 'Choose language',
  language: 'Language',
  appName: 'Brevanto',
  appNameInCapitals: 'BREVANTO',

  // Pieces and pairs
  otherTypeIt: 'Other (type it)',
  from: (value: string) => `From ${value}`,
  // Only sets the numbers side by side: 3 and 12 give "3/12", and a total of 0 does no harm.
  ratio: (count: number, total: number) => `${count}/${total}`,
  shop: 'Shop',
  allShops: 'All shops',
  you: 'You',
  cash: 'Cash',
  team: 'Team',
  bankAccounts: 'Bank accounts',
  godownAndSuppliers: 'Godown and suppliers',
}
