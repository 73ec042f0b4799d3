const address = /^[\w.+-]+@([\w-]+\.)+[a-zA-Z]{2,}$/

export const EmailValidator = {
  /** Blanks around the address don't count. */
  isValid: (text: string): boolean => address.test(text.trim()),
}
