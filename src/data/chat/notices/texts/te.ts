import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  readingSaleSheet: 'సేల్ షీట్ చదువుతున్నాం…',
  saleSheetApproved: (amount) => `సేల్ షీట్ ఆమోదించబడింది · ${amount}`,
  pageNumber: (page) => `పేజీ ${page}`,
  rowsWithinSentence: (from, to) => `వరుసలు ${from}–${to}`,
  cashMismatch: 'నగదు, UPI మొత్తం ఆ రోజు అమ్మకంతో సరిపోలేదు.',
  cashHoldersUnclear: 'నగదు ఎవరి దగ్గర ఉందో స్పష్టంగా లేదు.',
  rowsNotRecorded: 'ఈ పేజీలోని కొన్ని వరుసలు నమోదు కాలేదు.',
  dateUnread: (found) => `పేజీపై తేదీ చదవలేకపోయాం: «${found}»`,
  dayClosed: (date) => `${date} రోజు ఇప్పటికే ముగిసింది`,
  dayRecorded: (date) => `${date} అమ్మకం ఇప్పటికే నమోదైంది`,
  otherShop: (found, group) => `పేజీపై దుకాణం «${found}» ఉంది, కానీ ఇది «${group}» గ్రూప్`,
  readAsOtherKind: (option) => `ఈ పేజీని వేరే రకంగా చదివాం — «${option}» ఎంచుకుని ఇదే పేజీని మళ్ళీ పంపండి`,
  fieldsUnread: (row, fields) => `${row}: స్పష్టంగా చదవలేకపోయాం — ${fields}`,
  rateNotListed: (row) => `${row}: ఈ సరుకు ధర మా జాబితాలో లేదు`,
  notRecordedMistakes: 'సేల్ షీట్ నమోదు కాలేదు — ఇందులో ఈ తప్పులు ఉన్నాయి:',
  notBeer: 'బీర్ కానివి',
  receipt: 'రిసీట్',
  total: 'టోటల్',
  sale: 'సేల్',
  rate: 'ధర',
  amount: 'అమౌంట్',
  closing: 'క్లోజింగ్',
} satisfies SameAs<typeof en>
