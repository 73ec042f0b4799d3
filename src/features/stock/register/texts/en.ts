/**
 * Holds the English register texts, and its type is the pattern for the other languages;
 * setMissing builds its sentence around the label of the set.
 */
export default {
  addBoth: "Add photos of today's register: the beer pages and the other pages.",
  addPages: 'Add photos of the pages.',
  whichPages: 'Which pages are in the photo? Tap one.',
  setMissing: (set: string) => `Still missing: the pages of «${set}». Only with them can the register be sent.`,
  alreadySent: 'Already sent',
  pagesNotSent: 'Some pages were not sent. Check the internet and tap Send again. Nothing goes twice.',
  notPicked: 'The photo could not be opened. Choose it again.',
}
