/**
 * Holds the English texts of the login and registration steps. The type of this object is also the
 * pattern that the Hindi, Hinglish, Kannada and Telugu texts are checked against, so a key that is
 * added or renamed here has to be changed there too. Most entries are plain strings; those that
 * need a value are functions.
 */
export default {
  // The total is part of the text: step 2 with the title "Shop" gives "Step 2 of 3 · Shop".
  stepOfThree: (step: number, title: string) => `Step ${step} of 3 · ${title}`,
  // The number appears just as it is passed in, so any spacing has to be done before.
  codeSentTo: (phone: string) => `Code sent to ${phone}`,
  recaptchaNotice: 'This site is protected by reCAPTCHA and the Google Privacy Policy and Terms of Service apply.',
  fullNumberNeeded: 'Enter the full 10-digit number',
  tagline: 'All your shop accounts, on chat',
  mobileNumber: 'Mobile number',
  enterMobileNumber: 'Enter your mobile number',
  sendAgain: 'Code not received? Send again',
  forAdults: 'Only for shop owners and staff aged 18+ · Terms and privacy policy',
  newAccount: 'New account',
  otpExpired: 'The OTP has expired — get a new OTP',
  notSignedIn: "Couldn't log you in — please try again",
  noRoom: 'This phone is too full for the login — delete some old videos and try again',
  tooManyPhones: 'This account is signed in on too many phones — log out on an old phone and try again',
  hasSecondFactor:
    "This account has two-step security turned on — the new app can't sign it in yet. Please contact support",
  hasAccountAlready: 'This number is already registered — go back and log in',
}
