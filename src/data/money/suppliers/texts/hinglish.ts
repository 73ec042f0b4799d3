/*
 * Holds the Roman-script Hindi wording for suppliers, their dues and payments to them. Fixed texts
 * are plain strings; those with a count or an amount are functions that set the given value into
 * the sentence as it comes. `en.ts` is imported as a type alone, so the English texts serve for
 * the check at the end and are not loaded from here. The payment texts keep three outcomes apart:
 * written, not written, and not known. A changed wording must keep that difference, because the
 * reader decides by it whether to send a payment again.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * The parameters below carry no types of their own: they take them from the `satisfies` at the
 * end, which also checks the object without widening it.
 */
export default {
  // One form does for one and for many: 1 gives "1 supplier" and 5 gives "5 supplier", so no
  // plural has to be chosen.
  supplierCount: (n) => `${n} supplier`,
  noSupplierYet: 'Abhi koi supplier nahi. Jis godam se maal aata hai (FL-2 vagairah), use jodein.',
  suppliersDidNotLoad: 'Suppliers ki suchi nahi khuli. Neeche kheenchkar phir dekhein.',
  dueToAll: 'Sab suppliers ko dena baaki',
  // Begins in lower case with "aur" (and), as it carries on from another amount. No currency sign
  // or separator is added here; the value passed in has to bring them.
  toInactive: (amount) => `aur ${amount} unhein, jinse ab maal nahi lete`,
  due: 'Baaki',
  settled: 'Baaki nahi',
  boughtSoFar: (value) => `Ab tak kharid ${value}`,
  addSupplier: 'Naya supplier jodein',
  newSupplier: 'Naya supplier',
  cannotAdd: 'Aapko supplier jodne ki ijaazat nahi hai — maalik se kahiye',
  supplierNotAdded: 'Supplier nahi juda. Thodi der mein phir koshish karein.',
  supplierIsThere:
    'Is naam ka supplier suchi mein pehle se hai, par uski jaankari alag hai: use wahin theek karein. Agar yeh doosri firm hai, to uska apna phone number likhein.',
  firmName: 'Firm ya godam ka naam',
  phoneOptional: 'Phone number (agar ho)',
  phoneRule: '10 ank ka phone number likhiye (landline ho to STD code ke saath), ya khaali chhodiye',
  cityOptional: 'Shahar (agar chaahein)',
  gstOptional: 'GST / TIN (agar ho)',
  details: 'Jaankari',
  address: 'Pata',
  phone: 'Phone',
  contactPerson: 'Kisse baat karein',
  gst: 'GST / tax number',
  creditLimit: 'Udhaar ki seema',
  totalPurchases: 'Kul kharid',
  amountDue: 'Baaki rakam',
  purchasesAndPayments: 'Kharid aur bhugtaan',
  nothingYet: 'Abhi koi kharid ya bhugtaan nahi.',
  purchase: 'Kharid',
  payment: 'Bhugtaan',
  seeHistory: 'Supplier ka hisaab dekhein',
  historyDidNotLoad: 'Len-den ka hisaab nahi khula. Neeche kheenchkar phir dekhein.',
  historyNotAllowed: 'Aapko supplier ka hisaab dekhne ki ijaazat nahi hai. Manager se kahiye.',
  recordPayment: 'Bhugtaan likhein',
  cannotPay: 'Aapko bhugtaan likhne ki ijaazat nahi hai — maalik se kahiye',
  record: 'Likhein',
  entry: 'Len-den',
  cheque: 'Cheque',
  bankTransfer: 'Bank transfer',
  referenceNo: 'Reference number',
  bankReferenceNo: 'Bank reference number',
  paymentRecorded: (amount) => `${amount} ka bhugtaan likh diya`,
  notRecorded: 'Nahi likha gaya. Phir koshish karein.',
  // The words in «» repeat the label in `recordPayment`. If that label changes, this text has to
  // change with it, or it points to a button that has another name.
  waitingForConfirmation: (amount) =>
    `${amount} ka bhugtaan pakka hona baaki hai. Phir bhejne ke liye «Bhugtaan likhein» kholein.`,
  // The promise that nothing is written twice is made for this same entry. A wording that invited
  // the reader to type the payment anew would promise too much.
  mayBeRecorded: (amount) =>
    `Is supplier ko ${amount} ka bhugtaan shayad likha ja chuka hai — jawab nahi aaya. Yahi entry phir bhejein: yeh do baar nahi likhi jaayegi.`,
  sendSamePayment: 'Wahi bhugtaan phir bhejein',
  notConfirmed:
    'Pata nahi chala ki yeh bhugtaan likha gaya ya nahi. Yeh isi phone mein rakha hai — phir bhejein; do baar nahi likha jaayega.',
  alreadyRecorded: 'Yeh bhugtaan pehle hi likha ja chuka hai.',
  // Two facts in one text: the payment is written, and only the phone's copy is left over. It must
  // not sound like a failure, or the reader may pay a second time.
  recordedCopyKept: (amount) =>
    `${amount} ka bhugtaan likh diya. Is phone mein rakhi uski copy nahi hati; agli baar kholne par app phir dekh lega.`,
  changedOnDevice: 'Yeh bhugtaan is phone par badal gaya hai. Bhejne se pehle phir dekh lein.',
  notSavedSoNotSent: 'Yeh bhugtaan is phone mein save nahi hua, isliye bheja nahi. Phir koshish karein.',
  draftNotSaved: 'Jo likh rahe the, woh is phone mein save nahi hua.',
  notAccepted: 'Server ne yeh bhugtaan nahi maana. Kuchh darj nahi hua. Jaankari dekhkar phir koshish karein.',
  supplierGone: 'Yeh supplier ab suchi mein nahi hai. Kuchh darj nahi hua.',
  answeredWithoutConfirming:
    'Server ne jawab diya, par pata nahi chala ki yeh bhugtaan likha gaya ya nahi. Ise phir na bhejein. Is phone par is supplier ke naye bhugtaan ruke hain — supplier ka hisaab dekhein aur apne admin se poochhein.',
  recordedThenRemoved:
    'Yeh bhugtaan pehle likha gaya tha, baad mein hataaya gaya. Is phone par is supplier ke naye bhugtaan ruke hain — supplier ka hisaab dekhein aur apne admin se poochhein.',
  numberUsedForOther:
    'Yeh bhugtaan nahi ja sakta: iska number doosri jaankari ke saath ja chuka hai. Is phone par is supplier ke naye bhugtaan ruke hain — supplier ka hisaab dekhein aur apne admin se poochhein.',
  savedPaymentUnreadable:
    'Is supplier ka is phone par save kiya bhugtaan padha nahi ja raha. Do baar bhugtaan na ho, isliye yahan is supplier ke naye bhugtaan band hain. Supplier ka hisaab dekhein aur apne admin se poochhein.',
  browserCannotLock:
    'Is browser mein supplier ka ek hi bhugtaan do baar ja sakta hai, isliye kuchh save ya bheja nahi. Browser update karke app ke surakshit pate par kholein.',
  signInChanged: 'Aapka login badal gaya ya khatam ho gaya. Yeh bhugtaan yahan se nahi bheja gaya.',
} satisfies SameAs<typeof en>
