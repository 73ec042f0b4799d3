/*
 * Picks the words of the notification sheet without the text areas used elsewhere: Hindi for 'hi'
 * and 'hinglish', English for all other languages.
 */
import type { Language } from '#core/config/languages.ts'
import type { PushStatus } from '#data/chat/push/FCMService.ts'

/**
 * The first record makes the compiler demand a text for each push status and for 'checking'; the
 * second one allows the further keys, such as `title`.
 */
const english = {
  title: 'Notifications',
  checkAgain: 'Check again',
  enable: 'Enable notifications',
  ready: 'Notifications are enabled and this device is registered.',
  denied: 'Notifications are blocked. Allow them in your device or browser settings, then check again.',
  unsupported: 'This browser cannot receive push notifications in its current mode.',
  permission: 'Allow notifications to receive new chat alerts while the app is in the background.',
  checking: 'Checking notification settings…',
  retry: 'This device could not register for notifications. Check your connection and try again.',
} satisfies Record<PushStatus | 'checking', string> & Record<string, string>

/**
 * Typed by the English object, so a key that is missing here or exists only here doesn't compile.
 */
const hindi: typeof english = {
  title: 'सूचनाएँ',
  checkAgain: 'दोबारा जाँचें',
  enable: 'सूचनाएँ चालू करें',
  ready: 'सूचनाएँ चालू हैं और यह डिवाइस रजिस्टर है।',
  denied: 'सूचनाएँ बंद हैं। फ़ोन या ब्राउज़र की सेटिंग में अनुमति दें, फिर दोबारा जाँचें।',
  unsupported: 'इस मोड में यह ब्राउज़र पुश सूचनाएँ नहीं पा सकता।',
  permission: 'ऐप बैकग्राउंड में होने पर नए चैट की सूचना पाने के लिए अनुमति दें।',
  checking: 'सूचनाओं की सेटिंग जाँची जा रही है…',
  retry: 'यह डिवाइस सूचनाओं के लिए रजिस्टर नहीं हो पाया। इंटरनेट जाँचकर दोबारा कोशिश करें।',
}

/** This sheet speaks two languages only, so its words come with it. */
export const sheetTexts = (language: Language) => (language === 'hi' || language === 'hinglish' ? hindi : english)
