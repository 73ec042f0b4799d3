/*
 * Holds the Hindi texts of the login, under the same keys as the English ones. `satisfies` checks
 * them against the type of the English object without changing the type of this one. The English
 * file is imported as a type only, so its strings aren't loaded along with these.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  // The types of `step` and `title` come from the English functions by way of `satisfies`. Step 2
  // reads "क़दम 2/3", with the step before the total.
  stepOfThree: (step, title) => `क़दम ${step}/3 · ${title}`,
  codeSentTo: (phone) => `कोड ${phone} पर भेजा गया`,
  recaptchaNotice: 'यह साइट reCAPTCHA से सुरक्षित है; Google की प्राइवेसी पॉलिसी और शर्तें लागू होती हैं।',
  fullNumberNeeded: 'पूरा 10 अंक का नंबर लिखिए',
  tagline: 'दुकान का सारा हिसाब, चैट पर',
  mobileNumber: 'मोबाइल नंबर',
  enterMobileNumber: 'अपना मोबाइल नंबर लिखिए',
  sendAgain: 'कोड नहीं मिला? दोबारा भेजें',
  forAdults: 'सिर्फ़ 18+ के दुकान मालिकों और स्टाफ़ के लिए · शर्तें और प्राइवेसी पॉलिसी',
  newAccount: 'नया Brevanto खाता',
  otpExpired: 'OTP का समय ख़त्म हो गया — नया OTP लीजिए',
  notSignedIn: 'लॉगिन नहीं हो पाया — फिर से कोशिश कीजिए',
  noRoom: 'फ़ोन में लॉगिन के लिए जगह नहीं है — थोड़ी जगह ख़ाली करके फिर कोशिश कीजिए',
  tooManyPhones: 'यह Brevanto खाता बहुत ज़्यादा फ़ोन पर खुला है — किसी पुराने फ़ोन में «लॉग आउट करें» दबाकर फिर कोशिश कीजिए',
  hasSecondFactor: 'इस Brevanto खाते पर लॉगिन की दूसरी जाँच चालू है — नया ऐप अभी इसे नहीं खोल सकता। सपोर्ट से बात कीजिए',
  hasAccountAlready: 'यह नंबर पहले से दर्ज है — वापस जाकर लॉगिन कीजिए',
} satisfies SameAs<typeof en>
