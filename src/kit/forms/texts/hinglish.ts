/*
 * Gives the save forms their Hindi words in Latin letters, with the same keys as the Hindi texts
 * and the same check against the English type.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * wouldBeTwice is only the fallback under sendAgainAsk: a page that passes `ifThere` to SureDoubt
 * shows its own words instead. takenOut appears while some of the entry is left to send; with
 * nothing left the form closes without it.
 */
export default {
  notKnownYet: 'Abhi pata nahi ki yeh darj hua ya nahi.',
  lostEarlier: 'Ho sakta hai aapki pichhli entry darj ho chuki ho.',
  comesBack: 'Form phir kholkar jaanchein.',
  lookFirst: 'Dobara daalne se pehle suchi mein dekh lein.',
  checkAgain: 'Dobara jaanchein',
  notThereYet:
    'Yeh abhi darj nahi hai. Ho sakta hai baad mein pahunche: dobara bhejne par bhi ek hi baar gina jaayega.',
  correctIt: 'Theek karein',
  throwAway: 'Hata dein',
  // Called only when a look has brought something to compare; otherwise useDoubt shows
  // notKnownYet, notThereYet or cameAsFirst.
  isItThere: (toCompare) => `Kya yeh pehle se darj hai? ${toCompare}`,
  yesItIs: 'Haan, darj hai',
  cameAsFirst: 'Aapke theek karne se pehle hi yeh pahunch chuka tha. Jaisa yahan likha hai, waisa hi darj hai.',
  throwAwayAsk: 'Yeh entry hata dein?',
  mayStillArrive: 'Yeh bheji ja chuki hai. Ho sakta hai baad mein pahunche aur darj ho jaaye.',
  sendAgainAsk: 'Dobara bhejein?',
  wouldBeTwice: 'Agar yeh entry pehle se darj hai, to do baar darj ho jaayegi.',
  notSaved: 'Save nahi hua. Phir koshish karein.',
  notSavedNoNetwork: 'Save nahi hua. Network dekhkar phir koshish karein.',
  sentElsewhere:
    'Save nahi hua. Is phone par is form se ek entry pehle hi bheji ja chuki hai. Form band karke phir kholein aur jaanchein.',
  takenOut: 'Jo pehle se likha tha, woh yahan se hata diya hai. Baaki dekh lein aur bhejein.',
  lastWasThere: 'Aapki pichhli entry nahi likhi gayi, kyunki woh pehle se likhi thi.',
  writeAfterAll: 'Phir bhi likhein',
} satisfies SameAs<typeof en>
