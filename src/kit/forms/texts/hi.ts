import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  notKnownYet: 'अभी पता नहीं कि यह सेव हुआ या नहीं।',
  lookFirst: 'दोबारा डालने से पहले सूची में देख लें।',
  checkAgain: 'दोबारा जाँचें',
  notSaved: 'सेव नहीं हुआ। फिर कोशिश करें।',
  notSavedNoNetwork: 'सेव नहीं हुआ। नेटवर्क देखकर फिर कोशिश करें।',
} satisfies SameAs<typeof en>
