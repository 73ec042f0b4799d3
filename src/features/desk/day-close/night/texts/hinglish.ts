import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  title: 'Raat ka form',
  scope: 'Is din ka asli gina hua nakad, UPI aur kharch likhein. Isse din band nahi hota.',
  cash: 'Nakdi ke note',
  counted: 'Nakdi gin li; khaali note ki ginti shoonya hai.',
  upi: 'UPI ki pravishtiyan',
  expenses: 'Kharch ki pravishtiyan',
  noUpi: 'Koi UPI nahi mila',
  noExpenses: 'Koi kharch nahi',
  label: 'Vivaran',
  amount: 'Rakam',
  add: 'Pravishti jodein',
  remove: 'Pravishti hatayein',
  submit: 'Raat ka form bhejein',
  confirm: 'Bhejna pakka karein',
  warning:
    'Is dukaan aur is din ki yeh asli rakmein bhejein? Naya form pehle bheje form ki jagah le sakta hai. Har rakam ki photo iske baad bhi pakki karni hogi.',
  edit: 'Saheja raat ka form badlein',
  check: 'Dekhein ki kya save hai',
  told: 'Is din ki ginti aur hisaab:',
  takeFigures: 'Yahi rakmein likhein',
  otherExpenses: 'Kharch',

  loading: 'Server ka maujooda sandarbh load ho raha hai…',
  ready: 'Asli rakmein likhein. Abhi kuchh nahi bheja gaya.',
  invalid:
    'Poore note ki ginti, alag vivaran aur adhiktam do dashamlav wali rakam jaanchein. Khaali bhaag ki spasht pushti karein.',
  existing: 'Saheje raat ke form ki jaanch hui. Source ki pushti aur din band karna baaki hai.',
  received: 'Raat ka form mila. Source ki pushti aur din band karna baaki hai.',
  uncertain: 'Pata nahi ki form pahuncha ya nahi. Pehle dekhein ki kya save hai; dobara na bhejein.',
  held: 'Is din ki aur sameeksha chahiye. Din band hone ki pushti nahi hai.',
  others:
    'Raat ka yeh form kisi aur ne bhara hai, aur rakmon ki photo wahi lagaayenge. Uske baad aap bhi din ka hisaab band kar sakte hain.',
  changed: 'Login, group ya photo badal gayi. Yeh page phir se kholein.',
  disabled: 'Surakshit raat ki pravishti uplabdh nahi hai.',
  unavailable: 'Raat ki sameeksha uplabdh nahi hai. Din band hone ka daava nahi kiya ja sakta.',
} satisfies SameAs<typeof en>
