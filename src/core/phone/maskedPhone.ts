/** Enough to tell two people apart, too little to call one: the last three digits. "" for what is no number. */
export function maskedPhone(phone: string): string {
  const digits = phone.replace(/\D/g, '')
  return digits.length < 4 ? '' : `•••• ••${digits.slice(-3)}`
}
