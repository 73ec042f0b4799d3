/**
 * Turns a greeting kept in Latin letters into the same one in its own script and hands back
 * everything else as it came, so a converted line passes through unchanged. The match is exact:
 * 'Radhe Radhe' becomes 'राधे राधे', 'radhe radhe' stays. Object.hasOwn keeps a text such as
 * 'toString' from finding what every object inherits.
 */
const IN_ITS_SCRIPT: Readonly<Record<string, string>> = {
  'Om Namah Shivaya': 'ॐ नमः शिवाय',
  'Jai Shri Ram': 'जय श्री राम',
  'Jai Mata Di': 'जय माता दी',
  'Har Har Mahadev': 'हर हर महादेव',
  'Radhe Radhe': 'राधे राधे',
  'Jai Shri Krishna': 'जय श्री कृष्णा',
  'Jai Bajrang Bali': 'जय बजरंग बली',
  'Jai Ganesh Deva': 'जय गणेश देवा',
  'Om Jai Jagdish Hare': 'ॐ जय जगदीश हरे',
  'Hare Krishna Hare Rama': 'हरे कृष्णा हरे रामा',
  'Waheguru Ji Ka Khalsa': 'ਵਾਹਿਗੁਰੂ ਜੀ ਕਾ ਖ਼ਾਲਸਾ',
  'Sat Sri Akal': 'ਸਤਿ ਸ਼੍ਰੀ ਅਕਾਲ',
  'Jai Jinendra': 'जय जिनेन्द्र',
  'Micchami Dukkadam': 'मिच्छामि दुक्कडम',
  'Namo Buddhaya': 'नमो बुद्धाय',
  'Buddham Sharanam Gacchami': 'बुद्धं शरणं गच्छामि',
  Bismillah: 'بِسْمِ ٱللَّٰهِ',
  MashaAllah: 'ماشاءاللہ',
}

/** Older versions stored greetings in Latin letters. */
export const nativeTagLine = (stored: string): string =>
  Object.hasOwn(IN_ITS_SCRIPT, stored) ? IN_ITS_SCRIPT[stored]! : stored
