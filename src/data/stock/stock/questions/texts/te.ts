import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  pageAndRow: (page, row) => `పేజీ ${page}, వరుస ${row}`,
  openingToClosing: (rowRef, opening, receipt, sale, expected, closing) =>
    `${rowRef}: ఓపెనింగ్ ${opening} + రిసీట్ ${receipt} − సేల్ ${sale} = ${expected} అవుతుంది, క్లోజింగ్ ${closing} అని రాసి ఉంది`,
  closingUnclear: (rowRef) => `${rowRef}: క్లోజింగ్ స్పష్టంగా చదవలేకపోతున్నాం`,
  itemUnclear: (rowRef, item) => `${rowRef}: «${item}» ఏ సరుకో స్పష్టంగా లేదు`,
  // The 7 is plain text: the age is not checked here, so a changed limit has to be changed in each
  // language.
  pageTooOld: (page, date) => `పేజీ ${page}: రిజిస్టర్ తేదీ ${date}, 7 రోజుల కంటే పాతది — ఈరోజు పేజీ పంపండి`,
  pageWithoutDate: (page) => `పేజీ ${page}: తేదీ కనిపించలేదు — తేదీ ఉన్న పూర్తి పేజీ పంపండి`,
  pagePhotoUnclear: (page) => `పేజీ ${page}: ఫోటో స్పష్టంగా లేదు — మళ్లీ పంపండి`,
  sendAnswers: 'వీటి సమాధానం లేదా స్పష్టమైన ఫోటో ఇదే గ్రూప్\u200cలో పంపండి',
} satisfies SameAs<typeof en>
