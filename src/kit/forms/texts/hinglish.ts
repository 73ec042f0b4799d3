import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  notKnownYet: 'Abhi pata nahi ki yeh save hua ya nahi.',
  lostEarlier: 'Ho sakta hai aapki pichhli entry save ho chuki ho.',
  comesBack: 'Form phir kholkar jaanchein.',
  lookFirst: 'Dobara daalne se pehle suchi mein dekh lein.',
  checkAgain: 'Dobara jaanchein',
  notSaved: 'Save nahi hua. Phir koshish karein.',
  notSavedNoNetwork: 'Save nahi hua. Network dekhkar phir koshish karein.',
  sentElsewhere:
    'Save nahi hua. Is phone par is form se ek entry pehle hi bheji ja chuki hai. Form band karke phir kholein aur jaanchein.',
} satisfies SameAs<typeof en>
