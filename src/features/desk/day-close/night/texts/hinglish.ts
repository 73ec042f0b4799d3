/*
 * Holds the night form's wording in Hindi written with Latin letters. Its keys are checked against
 * the English texts, which are imported as a type only and so add nothing at run time. Components
 * reach the wording through nightTexts and never name a language themselves.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * The check at the end compares the shape, not the meaning, so a changed English sentence has to
 * be carried over by hand. The text for invalid input spells out the rules for the person typing:
 * whole note counts, a different description on every line, and at most two digits after the
 * point, so 12.50 fits and 12.505 doesn't.
 */
export default {
  title: 'Raat ka form',
  scope: 'Is din ka asli gina hua nakad, UPI aur kharch likhein. Isse din band nahi hota.',
  slipFirst: 'Pehle is raat ki nakad ki parchi ki photo chat mein bhejein. Neeche ki rakmon ke liye woh chahiye.',
  cash: 'Nakad ke note',
  counted: 'Nakad gin liya; jo note khaali chhode, woh zero hain.',
  upi: 'UPI ki rakmein',
  expenses: 'Kharch ki rakmein',
  noUpi: 'Koi UPI nahi mila',
  noExpenses: 'Koi kharch nahi',
  label: 'Byora',
  amount: 'Rakam',
  add: 'Ek aur jodein',
  remove: 'Yeh line hataayein',
  submit: 'Raat ka form bhejein',
  confirm: 'Bhejna pakka karein',
  warning:
    'Is dukaan aur is din ki yeh asli rakmein bhejein? Naya form pehle bheje form ki jagah le sakta hai. Har rakam ki photo iske baad bhi pakki karni hogi.',
  edit: 'Save kiya hua form badlein',
  check: 'Dekhein ki kya save hai',
  told: 'Is din ki ginti aur hisaab:',
  takeFigures: 'Yahi rakmein likhein',
  otherExpenses: 'Kharch',

  loading: 'Server se is din ki jaankari aa rahi hai…',
  ready: 'Asli rakmein likhein. Abhi kuchh nahi bheja gaya.',
  invalid:
    'Jaanchein: noton ki ginti mein point na ho, har line ka byora alag ho, aur rakam mein point ke baad do se zyada ank na hon. Jo nahi hai, uske aage nishaan lagaayein.',
  existing: 'Raat ka form save hai, jaanch liya. Rakmon ki photo pakki karna aur din band karna baaki hai.',
  received: 'Raat ka form pahunch gaya. Rakmon ki photo pakki karna aur din band karna baaki hai.',
  uncertain: 'Pata nahi ki form pahuncha ya nahi. Pehle dekhein ki kya save hai; dobara na bhejein.',
  held: 'Is din ki abhi aur jaanch honi hai. Din band hona pakka nahi hai.',
  others:
    'Raat ka yeh form kisi aur ne bhara hai, aur rakmon ki photo wahi lagaayenge. Uske baad aap bhi din ka hisaab band kar sakte hain.',
  changed: 'Login, group ya photo badal gayi. Yeh page phir se kholein.',
  disabled: 'Raat ka form abhi nahi bhar sakte.',
  unavailable: 'Raat ka form abhi nahi chal raha. Din band hua, yeh nahi kaha ja sakta.',
} satisfies SameAs<typeof en>
