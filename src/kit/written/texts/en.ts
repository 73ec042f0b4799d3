/**
 * English wording of the question whether an entry is written already; its type is the pattern
 * that the other languages must satisfy.
 */
export default {
  isWritten: 'Is this written already?',
  // `amount` is ready text: rupees, or items and bottles when the entry has no amount.
  yoursAndThis: (amount: string) => `Yours: ${amount}. Written already:`,
  tickWhatIsIn: (amount: string) => `Yours adds up to ${amount}. Tick what is in it:`,
  isSame: 'Yes, it is the same',
  writeMineToo: 'No, write mine too',
  // Used only while more than 0 rupees are left.
  writeRest: (amount: string) => `Write the remaining ${amount}`,
  writeAll: (amount: string) => `No, write the full ${amount}`,
  notWrittenAgain: 'It was written already, so it was not written again.',
}
