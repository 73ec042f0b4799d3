/**
 * English wording for the phone and email fields; controlTexts and the other languages take their
 * type from this object, so a key changed here has to change in each of them.
 */
export default {
  next: 'Next',
  phoneNumberRequired: 'Phone Number (Required)',
  enterPhoneNumber: 'Enter phone number',
  emailOptional: 'Email (Optional)',
  enterEmail: 'Enter email address (optional)',
  example: (sample: string) => `Example: ${sample}`,
  checkingAvailability: 'Checking availability...',
  phoneAvailable: 'Phone number available',
  emailAvailable: 'Email available',
  networkError: 'Network error - please try again',
  // Both values are inserted exactly as given.
  registeredElsewhere: (name: string, tenant: string) =>
    `Registered to ${name} in ${tenant} — OTP required to transfer`,
  anotherUser: 'another user',
  anotherOrganization: 'another organization',
  selectCountry: 'Select Country',
}
