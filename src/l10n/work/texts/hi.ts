/*
 * Holds the Hindi texts shared by screens behind the sign-in. Parameters carry no types of their
 * own: `satisfies` supplies them from the English functions.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  enter: 'लिखें',
  takeOut: 'निकालें',
  optional: '(अगर चाहें)',
  pleaseTryAgain: 'फिर कोशिश करें',
  couldNotSend: 'नहीं गया। फिर कोशिश करें।',
  phoneNo: 'फ़ोन नंबर',
  quickActions: 'यहाँ से करें',
  cashAndBank: 'नकद और बैंक',
  salesSummary: 'बिक्री का हिसाब',
  noStockSetUp: 'इस दुकान का स्टॉक अभी दर्ज नहीं हुआ',
  lastChange: 'आख़िरी बदलाव',
  english: 'अंग्रेज़ी',
  hindi: 'हिंदी',
  added: (value) => `${value} जुड़ गया`,
  recorded: (item) => `${item} लिख दिया`,
  dotPair: (first, second) => `${first} · ${second}`,
  // Word for word the English pattern, but still needed, since each English key must be present.
  itemCount: (n) => `${n} माल`,
  dashPair: (first, second) => `${first} – ${second}`,
  // Neither noun changes with its number, so `plural` isn't needed: 1 and 5 give "1 माल · 5 बोतल".
  itemsAndBottles: (items, bottles) => `${items} माल · ${bottles} बोतल`,
  logIn: 'लॉगिन करें',
  sessionExpired: 'लॉगिन का समय ख़त्म',
  sessionExpiredText: 'सुरक्षा के लिए आपका लॉगिन ख़त्म हो गया है।\nकृपया फिर से लॉगिन करें।',
} satisfies SameAs<typeof en>
