import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  stepOfThree: (step, title) => `దశ ${step}/3 · ${title}`,
  // The ending is attached to the number directly, as Telugu writes it: 98765 gives "కోడ్ 98765కి
  // పంపాం". A blank after the number would show.
  codeSentTo: (phone) => `కోడ్ ${phone}కి పంపాం`,
  recaptchaNotice: 'ఈ సైట్ reCAPTCHA ద్వారా రక్షించబడింది; Google గోప్యతా విధానం మరియు సేవా నిబంధనలు వర్తిస్తాయి.',
  fullNumberNeeded: 'పూర్తి 10 అంకెల నంబర్ రాయండి',
  tagline: 'మీ దుకాణం లెక్కలన్నీ, చాట్\u200cలోనే',
  mobileNumber: 'మొబైల్ నంబర్',
  enterMobileNumber: 'మీ మొబైల్ నంబర్ రాయండి',
  sendAgain: 'కోడ్ రాలేదా? మళ్ళీ పంపండి',
  forAdults: '18+ వయసున్న దుకాణ యజమానులు, సిబ్బందికి మాత్రమే · నిబంధనలు, గోప్యతా విధానం',
  newAccount: 'కొత్త Brevanto ఖాతా',
  otpExpired: 'OTP గడువు ముగిసింది — కొత్త OTP తీసుకోండి',
  notSignedIn: 'లాగిన్ కాలేదు — మళ్ళీ ప్రయత్నించండి',
  noRoom: 'లాగిన్\u200cకు ఫోన్\u200cలో చోటు లేదు — కొంత చోటు ఖాళీ చేసి మళ్ళీ ప్రయత్నించండి',
  tooManyPhones: 'ఈ Brevanto ఖాతా చాలా ఫోన్\u200cలలో తెరిచి ఉంది — పాత ఫోన్\u200cలో లాగ్ అవుట్ చేసి మళ్ళీ ప్రయత్నించండి',
  hasSecondFactor: 'ఈ Brevanto ఖాతాకు రెండు దశల భద్రత ఉంది — కొత్త యాప్\u200cలో దీన్ని ఇంకా తెరవలేం. సపోర్ట్\u200cను సంప్రదించండి',
  hasAccountAlready: 'ఈ నంబర్ ఇప్పటికే నమోదైంది — వెనక్కి వెళ్లి లాగిన్ అవ్వండి',
} satisfies SameAs<typeof en>
