/*
 * Hindi wording, checked against the English keys by `satisfies`, so that a missing one fails at
 * type checking, not on screen.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  stockIsSetUp: 'शुरुआती स्टॉक दर्ज हो गया',
  sheetsNotReadYet: 'शुरुआती स्टॉक दर्ज होने तक पर्चा नहीं पढ़ा जाएगा।',
  stockNotConfirmed: 'स्टॉक की जाँच: ये पक्के नहीं हुए —',
  pagesAreWithTeam: 'आपके रजिस्टर के पन्ने हमारी टीम जाँच रही है। शुरुआती स्टॉक दर्ज होने के बाद पर्चा भेज सकते हैं।',
} satisfies SameAs<typeof en>
