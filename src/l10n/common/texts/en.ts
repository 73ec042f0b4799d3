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
  sending: 'Sending…',

  // Signing in and out
  logIn: 'Log In',
  login: 'Login',
  phoneNo: 'Phone No.',
  sessionExpired: 'Session Expired',
  sessionExpiredText: 'Your session has expired for security.\nPlease log in again.',
  logOut: 'Log out',
  logOutOfPhone: 'Log out of this phone?',
  logOutExplained: 'To come back, you will log in again with your phone number.',
  yesLogOut: 'Yes, log out',

  // Opening an account
  stepOfThree: (step: number, title: string) => `Step ${step} of 3 · ${title}`,
  chooseState: 'Choose state',
  chooseStateFirst: 'Choose the state first',
  chooseCity: 'Choose city / district',
  typeCityName: 'Type the city name',
  codeSentTo: (phone: string) => `Code sent to ${phone}`,
  recaptchaNotice: 'This site is protected by reCAPTCHA and the Google Privacy Policy and Terms of Service apply.',
  createAccount: 'Create account',
  acceptTerms: 'I am 18+ and accept the terms and privacy policy',
  numberWithoutShop: 'This number is not linked to any shop — start your own shop.',
  accountNotCreated: 'Account not created — please try again',
  consentNeeded: 'Please tick the consent box to continue',
  namesNeeded: 'Your name and firm name are required',
  fullNumberNeeded: 'Enter the full 10-digit number',

  // Deleting the account
  'account.delete.title': 'Delete account',
  'account.delete.head': 'Your account will be deleted for good',
  'account.delete.mitega': 'Deleted: your name, your phone number and your login on every phone.',
  'account.delete.rahega': 'Stays with the shop: the sales, stock, cash and bills recorded so far.',
  'account.delete.btn': 'Delete my account',
  'account.delete.nahi': 'No, keep it',
  'account.delete.pakka': 'Delete your account?',
  'account.delete.pakka_sub': "A deleted account can't be brought back.",
  'account.delete.haan': 'Yes, delete',
  'account.delete.galti': 'We could not confirm that your account is deleted. Try again.',
  'account.delete.abhi_nahi': "Accounts can't be deleted here right now. Nothing was changed.",
  'account.delete.ho_gaya': 'Your account is deleted.',

  // Home
  home: 'Home',
  profile: 'Profile',
  quickActions: 'QUICK ACTIONS',
  cashAndBank: 'CASH & BANK',
  salesSummary: 'SALES SUMMARY',
  all: 'All',
  noStockSetUp: 'No stock set up for this shop yet',
  lastChange: 'Last change',
  yourShops: (shops: string) => `Your shops: ${shops}`,

  // First steps of a new shop
  gettingStarted: 'Getting started',
  firstSale: 'First sale',
  firstSaleExplained: 'Ticks when the first sale sheet is approved',
  withParkhi: 'With Parkhi for checking',
  addBankAccount: 'Add a bank account',
  addYourTeam: 'Add your team',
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

  // Updates and maintenance
  updateAvailable: 'Update available',
  updateRequired: 'Update required',
  newVersionOut: 'A new version of Brevanto is out, with important fixes.',
  updateNow: 'Update now',
  update: 'Update',
  versionAvailable: (version: string) => `Version ${version} is available.`,
  requiredVersion: (version: string) => `Required: ${version}`,
  currentVersion: (version: string) => `Current: ${version}`,
  underMaintenance: 'Under maintenance',
  maintenanceExplained: "We are doing scheduled maintenance. We'll be back soon.",
  backSoon: "We'll be back soon",

  // Pieces and pairs
  added: (value: string) => `${value} added`,
  recorded: (item: string) => `${item} recorded`,
  dashPair: (first: string, second: string) => `${first} – ${second}`,
  dotPair: (first: string, second: string) => `${first} · ${second}`,
  from: (value: string) => `From ${value}`,
  millilitres: (size: string) => `${size} ML`,
  itemCount: (n: number) => `${n} items`,
  itemsAndBottles: (items: number, bottles: number) =>
    `${plural(items, `${items} items`, '1 item', '0 items')} · ${plural(bottles, `${bottles} bottles`, '1 bottle', '0 bottles')}`,
  doneOf: (done: number, total: number) => `${done} of ${total} done`,
  ratio: (count: number, total: number) => `${count}/${total}`,
}
