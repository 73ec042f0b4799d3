/*
 * Holds the Hindi texts of the settings. When messages are unsent, `unsentStay` is shown right
 * before `logOutExplained`, so both have to be whole sentences.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  languageExplained: 'सिर्फ़ आपके लिए। बाक़ी सबकी भाषा वही रहेगी।',
  'settings.log_bhejo': 'मदद के लिए ऐप की रिपोर्ट भेजें',
  'settings.log_galti': 'रिपोर्ट नहीं गई। दोबारा कोशिश करें।',
  logOut: 'लॉग आउट करें',
  logOutOfPhone: 'इस फ़ोन पर लॉग आउट करें?',
  logOutExplained: 'वापस आने के लिए अपने फ़ोन नंबर से फिर लॉगिन करना होगा।',
  unsentStay: 'आपके कुछ मैसेज नहीं गए हैं। उन्हें भेजने के लिए इसी फ़ोन पर फिर लॉगिन करना होगा।',
  yesLogOut: 'हाँ, लॉग आउट करें',
} satisfies SameAs<typeof en>
