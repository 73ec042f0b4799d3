import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  stockIsSetUp: 'स्टॉक लग गया',
  sheetsNotReadYet: 'स्टॉक लगने तक बिक्री का पर्चा नहीं पढ़ा जाएगा।',
  stockNotConfirmed: 'स्टॉक की जाँच: ये पक्के नहीं हुए —',
  pagesAreWithTeam: 'आपके रजिस्टर के पन्ने Brevanto टीम जाँच रही है। स्टॉक लगने के बाद बिक्री का पर्चा भेज सकते हैं।',
} satisfies SameAs<typeof en>
