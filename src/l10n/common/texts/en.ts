import { plural } from '#l10n/texts.ts'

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
  enter: 'Enter',
  edit: 'Edit',
  refresh: 'Refresh',
  close: 'Close',
  cancel: 'Cancel',
  remove: 'Remove',
  takeAway: 'Remove',
  takeOut: 'Remove',
  optional: '(optional)',
  tryAgain: 'Try again',
  tryAgainNow: 'Try again',
  tryOnceMore: 'Try again',
  pleaseTryAgain: 'Try again',

  // Errors
  couldNotLoad: "Couldn't load",
  couldNotSend: 'Could not send. Try again.',
  noInternet: 'No internet connection — check your network and try again',

  // Subjects
  sales: 'Sales',
  stock: 'Stock',
  chat: 'Chat',

  // Sending
  open: 'Open',
  retry: 'Retry',
  notSent: 'Not sent',
  addMore: 'Add more',
  removeThis: 'Remove this',
  checkBeforeSending: 'Check before sending',
  sendAgain: 'Send again',
  processing: 'Please wait…',
  sending: 'Sending…',

  // Signing in and out
  logIn: 'Log In',
  login: 'Login',
  phoneNo: 'Phone No.',
  sessionExpired: 'Session Expired',
  sessionExpiredText: 'Your session has expired for security.\nPlease log in again.',

  // Codes by SMS
  requestsPaused: (seconds: number) =>
    `Requests paused for ${seconds} s. You may need to wait longer before a code can be sent.`,
  resendIn: (seconds: number) => `You can resend in ${seconds} s`,

  // Home
  home: 'Home',
  'settings.profile': 'Profile',
  quickActions: 'QUICK ACTIONS',
  cashAndBank: 'CASH & BANK',
  salesSummary: 'SALES SUMMARY',
  all: 'All',
  noStockSetUp: 'No stock set up for this shop yet',
  lastChange: 'Last change',
  yourShops: (shops: string) => `Your shops: ${shops}`,

  // First steps of a new shop
  tasksForYou: (n: number) => `For you · ${plural(n, `${n} tasks`, '1 task', '0 tasks')}`,

  // Settings
  settings: 'Settings',
  openSettings: 'Open settings',
  chooseLanguage: 'Choose language',
  language: 'Language',
  english: 'English',
  hindi: 'Hindi',
  appName: 'Brevanto',
  appNameInCapitals: 'BREVANTO',

  // Pieces and pairs
  otherTypeIt: 'Other (type it)',
  added: (value: string) => `${value} added`,
  recorded: (item: string) => `${item} recorded`,
  dashPair: (first: string, second: string) => `${first} – ${second}`,
  dotPair: (first: string, second: string) => `${first} · ${second}`,
  from: (value: string) => `From ${value}`,
  millilitres: (size: string) => `${size} ML`,
  itemCount: (n: number) => `${n} items`,
  itemsAndBottles: (items: number, bottles: number) =>
    `${plural(items, `${items} items`, '1 item', '0 items')} · ${plural(bottles, `${bottles} bottles`, '1 bottle', '0 bottles')}`,
  ratio: (count: number, total: number) => `${count}/${total}`,
  shop: 'Shop',
  allShops: 'All shops',
  you: 'You',
  cash: 'Cash',
  team: 'Team',
  bankAccounts: 'Bank accounts',
  godownAndSuppliers: 'Godown and suppliers',
}
