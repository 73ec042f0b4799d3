/*
 * Holds the Hindi wording for checking which photo a recorded amount belongs to: the headings, the
 * buttons, the states of a view and the failures. Several keys, such as routed_to_desk, changed,
 * held and forbidden, are spelled like the client's states and failure codes.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  title: 'रकम की फ़ोटो जाँचें',
  scope: 'यहाँ सिर्फ़ यह पक्का होता है कि रकम किस फ़ोटो की है। नकद, स्टॉक और दिन बंद करने में कुछ नहीं बदलता।',
  recorded: 'दर्ज रकम',
  answer: 'आपका भेजा जवाब',
  publish: 'जाँच के लिए भेजें',
  confirm: 'यह जवाब पक्का करें',
  reply: 'जवाब देने ग्रुप में लौटें',
  ready: 'असली फ़ोटो और दर्ज रकम देखें।',
  routed_to_desk: 'जाँच के लिए हमारी टीम को भेजा गया। आपके ग्रुप में सवाल नहीं भेजा गया।',
  published: 'सवाल ग्रुप में है। वहीं उसी सवाल का जवाब दें।',
  confirmed: 'रकम की फ़ोटो पक्की हुई। नकद और दिन बंद करने में कुछ नहीं बदला।',
  loading: 'रकम की फ़ोटो खुल रही है…',
  disabled: 'यह अभी चालू नहीं है।',
  changed: 'लॉगिन या फ़ोटो बदल गई है। फिर खोलें।',
  held: 'इसकी जाँच बाक़ी है। कुछ पक्का नहीं हुआ।',
  // The user's answer comes first, the recorded amount second. Swapped arguments would pass the
  // types, as both are strings, and tell the user the wrong thing.
  nightSays: (answered: string, recorded: string) => `आपका जवाब ${answered} है, रात के फ़ॉर्म में ${recorded} लिखा है।`,
  // For a record that isn't the night's form; the arguments keep the same order.
  recordSays: (answered: string, recorded: string) => `आपका जवाब ${answered} है, दर्ज रकम ${recorded} है।`,
  nightForm: 'रात का फ़ॉर्म',
  forbidden: 'आपको इसे पक्का करने की इजाज़त नहीं है।',
  unavailable: 'यह नहीं खुला। फिर कोशिश करें।',
  reload: 'फिर खोलें',
  doesItShow: 'क्या फ़ोटो में यही रकम है?',
  paidFromCash: 'क्या यह ख़र्च आपके नकद से हुआ?',
  goOn: 'आगे बढ़ें',
} satisfies SameAs<typeof en>
