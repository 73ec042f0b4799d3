/*
 * Telugu texts for codes by SMS, under the same keys as the English ones.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  codeBySms: 'SMS ద్వారా వచ్చిన OTP',
  sixDigitsNeeded: '6 అంకెల కోడ్ రాయండి',
  wrongCode: 'కోడ్ తప్పు — మళ్ళీ రాయండి',
  codeExpired: 'కోడ్ గడువు ముగిసింది — కొత్త కోడ్ అడగండి',
  numberLooksWrong: 'ఈ నంబర్ సరిగ్గా లేదు — 10 అంకెల మొబైల్ నంబర్ చూడండి',
  tooManyAttempts: 'చాలాసార్లు ప్రయత్నించారు — కొంతసేపటి తర్వాత మళ్ళీ ప్రయత్నించండి',
  smsLimit: 'SMS పరిమితి అయిపోయింది — తర్వాత మళ్ళీ ప్రయత్నించండి',
  numberBlocked: 'ఈ నమోదు చెల్లదు, లేదా ఈ నంబర్ నిలిపివేయబడింది — సపోర్ట్\u200cను సంప్రదించండి',
  codeNotSent: 'కోడ్ పంపలేకపోయాం — కాసేపట్లో మళ్ళీ ప్రయత్నించండి',
  notSetUp: 'ఈ యాప్\u200cలో లాగిన్ ఇంకా సిద్ధంగా లేదు — సపోర్ట్\u200cను సంప్రదించండి',
} satisfies SameAs<typeof en>
