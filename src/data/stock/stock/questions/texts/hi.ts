/*
 * Hindi wording of the register questions. The parameters carry no types of their own: they come
 * from the English texts through `satisfies`, so a changed signature there has to be followed
 * here.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  // The result may come back as `rowRef` in the other sentences, so it has to read well before a
  // colon.
  pageAndRow: (page, row) => `पन्ना ${page}, पंक्ति ${row}`,
  openingToClosing: (rowRef, opening, receipt, sale, expected, closing) =>
    `${rowRef}: ओपनिंग ${opening} + रिसीट ${receipt} − सेल ${sale} = ${expected} होता है, क्लोज़िंग ${closing} लिखा है`,
  closingUnclear: (rowRef) => `${rowRef}: क्लोज़िंग साफ़ नहीं पढ़ा जा रहा`,
  itemUnclear: (rowRef, item) => `${rowRef}: «${item}» कौन-सा माल है, साफ़ नहीं`,
  pageTooOld: (page, date) => `पन्ना ${page}: रजिस्टर की तारीख़ ${date} है, 7 दिन से पुरानी — आज का पन्ना भेजें`,
  pageWithoutDate: (page) => `पन्ना ${page}: तारीख़ नहीं दिखी — तारीख़ वाला पूरा पन्ना भेजें`,
  pagePhotoUnclear: (page) => `पन्ना ${page}: फ़ोटो साफ़ नहीं — दोबारा भेजें`,
  sendAnswers: 'इनका जवाब या साफ़ फ़ोटो इसी ग्रुप में भेजें',
} satisfies SameAs<typeof en>
