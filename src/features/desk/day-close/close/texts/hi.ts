/*
 * Holds the Hindi words for closing a day: the questions about day and pages, what holds the
 * closing up, and what each step does. Texts with a gap are functions, which `stepWords` and the
 * page's components fill with counts, names or amounts.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  whichDay: 'किस दिन का हिसाब?',
  howManyPages: 'आपने कितने पन्ने लिखे?',
  pages: (n: number) => plural(n, `${n} पन्ने`, '1 पन्ना'),
  // Both arguments are numbers, so a swap would still compile: first the pages found here, then
  // those the user told. 4 and 5 read as 4 here, 5 told.
  otherPages: (here: number, written: number) => `यहाँ पन्ने: ${here}। आपने बताए: ${written}। फिर से गिनें।`,
  noPages: 'इस दिन का कोई पन्ना अभी यहाँ नहीं है।',
  photographFirst: (tools: string) => `पहले इसी चैट में पन्नों की फ़ोटो खींचें, या “${tools}” में बिक्री लिखें।`,
  whoCloses: 'दिन का हिसाब मालिक, एडमिन या मैनेजर बंद करते हैं।',
  proofsMissing: 'अभी बाक़ी: रात की रकमें, हर एक की फ़ोटो के साथ।',
  deskLooks: 'हमारी टीम अभी इन रकमों को जाँच रही है।',
  heldBySheet: (sheet: string) => `इस पर्चे से दिन का हिसाब रुका है: ${sheet}`,
  makingPdf: 'PDF बन रही है। आधा मिनट लग सकता है।',
  // `day` is the name of a weekday, not a date.
  allClosed: (day: string) => `${day}: बिक्री और पैसों का हिसाब बंद हो गया`,
  enroll: 'इस दिन के सभी पन्ने आ गए।',
  seal: 'इसके बाद कोई पन्ना नहीं जुड़ेगा।',
  execute: 'बिक्री किताब में दर्ज होगी।',
  closeSale: 'बिक्री का हिसाब पूरा हुआ। अब पैसों की बारी।',
  lastChange: 'इसके बाद कुछ बदला नहीं जा सकता।',
  // The amount arrives formatted with its rupee sign, such as ₹0, so the text adds none.
  upiOnSheets: (amount: string) => `पर्चों में UPI: ${amount}`,
  makePdf: 'पैसों का हिसाब बंद हुआ। अब उसकी PDF बनाएँ।',
  scope: 'सिर्फ़ बिक्री के पर्चे और पक्के किए हुए सुधार। नकद, UPI और ख़र्च का हिसाब अलग से बंद होगा।',
  warning: 'सिर्फ़ बिक्री का यह क़दम पक्का करें। इससे पैसों का हिसाब बंद नहीं होता।',
  closed: 'बिक्री का हिसाब बंद हुआ। पैसों का हिसाब अलग से बंद होता है।',
  pending: 'बिक्री का यह क़दम सेव हो गया। बिक्री का हिसाब बंद करना बाक़ी है।',
  report: 'बिक्री के पर्चों की PDF देखें',
} satisfies SameAs<typeof en>
