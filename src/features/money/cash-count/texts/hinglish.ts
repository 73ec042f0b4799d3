/*
 * The Hindi words for counting cash in Latin letters, held against the type of the English ones.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  'count.saving': 'Ginti save ho rahi hai…',
  'count.storage_error': 'Yeh ginti is phone mein save nahi hui. Yeh page khula rakhein aur phir koshish karein.',
  'count.saved': 'Ginti is group mein darj ho gayi',
  'count.invalid':
    'Har note ki ginti 0 se 999999 tak poori sankhya mein likhein. 0 tabhi likhein jab woh note ek bhi na ho.',
  'count.receipt': 'Raseed',
  'count.recorded_at': 'Darj hone ka samay',
  'count.group': 'Is dukaan ka group chunein',
  'count.no_group': 'Is dukaan ka aisa koi group nahi hai jismein aap nakad ginti bhej sakein.',

  // A count of another day that lies on the phone
  notSentYet: (day) => `${day} ki ginti abhi bheji nahi gayi hai`,
  goOnWithIt: 'Wahi ginti poori karein',
  // Used as the no to the question about an unsent count, so it names the day to be counted anew,
  // while notSentYet names the day of the old one.
  countDay: (day) => `${day} ka nakad ginein`,
} satisfies SameAs<typeof en>
