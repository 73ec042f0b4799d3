export default {
  isWritten: 'Is this written already?',
  yoursAndThis: (amount: string) => `Yours: ${amount}. This is there:`,
  tickWhatIsIn: (amount: string) => `Yours adds up to ${amount}. Tick what is in it:`,
  isSame: 'Yes, it is the same',
  writeMineToo: 'No, write mine too',
  writeRest: (amount: string) => `Write the remaining ${amount}`,
  writeAll: (amount: string) => `None of them: write ${amount}`,
  notWrittenAgain: 'Not written a second time.',
}
