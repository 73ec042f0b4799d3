/*
 * Gives the home's texts in Hindi under the keys of en.ts, whose type is imported for the check at
 * the end and leaves nothing in the running code. Parameters take their types from that check.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  workspaces: 'काम के पेज',
  workspaceIsComing: (name) => `${name}: यह पेज अभी नहीं बना है।`,
  'group.pick_chat': 'कोई बातचीत चुनें',
  'group.pick_chat_hint': 'दुकान के ग्रुप और टीम की चैट यहीं, सूची के बगल में खुलती हैं।',
  shopAccounts: 'दुकान का हिसाब',
  groupsAndPeople: 'ग्रुप और लोग',
  noChats: 'अभी कोई चैट नहीं।',
  noGroupYet: 'अभी ग्रुप नहीं बना',
  noMessagesYet: 'अभी कोई मैसेज नहीं',
  photo: 'फ़ोटो',
  file: 'फ़ाइल',
  messageHidden: 'यह मैसेज हटा दिया गया',
  nameAndText: (name, text) => `${name}: ${text}`,
  showAll: 'सब दिखाएँ',
  // One wording does for each count: 1 and 5 differ in the number alone.
  unreadCount: (n) => `${n} बिना पढ़े`,
  muted: 'आवाज़ बंद',
  salesWait: (n) => `आपके लिए · ${n} बिक्री`,
  // Here the verb follows the count, हैं for many and है for one, so plural is needed.
  salesWaitExplained: (n) => plural(n, `${n} बिक्री आपकी मंज़ूरी का इंतज़ार कर रही हैं`, '1 बिक्री आपकी मंज़ूरी का इंतज़ार कर रही है'),
  whoseSales: 'किस दुकान की बिक्री?',
  cashAsked: (n) => plural(n, `${n} लोगों ने आपसे नकद माँगा है`, '1 व्यक्ति ने आपसे नकद माँगा है'),
  cashAskedHint: 'देने या मना करने के लिए खोलें',
  groupNotFound: 'यह चैट नहीं मिली। शायद बंद हो गई है, या आप अब सदस्य नहीं हैं।',
  recordNotOpened: 'यह बिक्री नहीं खुली।',
  shopHasNoGroup: 'इस दुकान का ग्रुप अभी नहीं बना।',
} satisfies SameAs<typeof en>
