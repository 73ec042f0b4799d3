/*
 * Hindi texts for codes by SMS, in Devanagari. English is imported as a type only, so its texts
 * aren't loaded along with these.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * `satisfies` checks the keys against English here, where a translation is edited.
 */
export default {
  codeBySms: 'SMS से आया OTP',
  sixDigitsNeeded: '6 अंक का कोड लिखिए',
  wrongCode: 'कोड ग़लत है — फिर से लिखिए',
  codeExpired: 'कोड का समय ख़त्म हो गया — नया कोड मँगाइए',
  numberLooksWrong: 'यह नंबर सही नहीं लगता — 10 अंक का मोबाइल नंबर जाँचिए',
  tooManyAttempts: 'बहुत बार कोशिश हुई — कुछ देर बाद फिर कोशिश कीजिए',
  smsLimit: 'SMS की सीमा पूरी हो गई — बाद में फिर कोशिश कीजिए',
  numberBlocked: 'इस नंबर से लॉगिन नहीं हो सकता — सपोर्ट से बात कीजिए',
  codeNotSent: 'कोड नहीं भेजा जा सका — थोड़ी देर में फिर कोशिश कीजिए',
  notSetUp: 'इस ऐप में लॉगिन अभी चालू नहीं है — सपोर्ट से बात कीजिए',
} satisfies SameAs<typeof en>
