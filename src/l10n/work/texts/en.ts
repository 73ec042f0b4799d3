/*
 * Holds the English texts shared by screens behind the sign-in, and sets the keys and parameter
 * types for the other languages. Counts go through `plural`, which picks a form for 0, 1 or the
 * rest.
 */
import { plural } from '#l10n/texts.ts'

export default {
  enter: 'Enter',
  takeOut: 'Remove',
  optional: '(optional)',
  pleaseTryAgain: 'Try again',
  couldNotSend: 'Could not send. Try again.',
  phoneNo: 'Phone No.',
  quickActions: 'QUICK ACTIONS',
  cashAndBank: 'CASH & BANK',
  salesSummary: 'SALES SUMMARY',
  noStockSetUp: 'No stock set up for this shop yet',
  lastChange: 'Last change',
  english: 'English',
  hindi: 'Hindi',
  added: (value: string) => `${value} added`,
  recorded: (item: string) => `${item} recorded`,
  dotPair: (first: string, second: string) => `${first} · ${second}`,
  // No form for zero is given, so 0 takes the general one: "0 items".
  itemCount: (n: number) => plural(n, `${n} items`, '1 item'),
  dashPair: (first: string, second: string) => `${first} – ${second}`,
  // Each count chooses its form by itself: 1 and 0 give "1 item · 0 bottles".
  itemsAndBottles: (items: number, bottles: number) =>
    `${plural(items, `${items} items`, '1 item', '0 items')} · ${plural(bottles, `${bottles} bottles`, '1 bottle', '0 bottles')}`,
  logIn: 'Log In',
  sessionExpired: 'Session Expired',
  sessionExpiredText: 'Your session has expired for security.\nPlease log in again.',
}
