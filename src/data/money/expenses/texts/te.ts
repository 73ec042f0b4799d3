/*
 * Telugu wording for the expense heads and the expense form, matched to the English texts by type.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  repairs: 'మరమ్మతు',
  transport: 'రవాణా',
  teaAndSnacks: 'టీ-టిఫిన్',
  wages: 'జీతాలు / కూలీ',
  electricity: 'కరెంటు',
  rent: 'అద్దె',
  other: 'ఇతర',
  writeExpense: 'ఖర్చు రాయండి',
  writeAmount: (amount) => `${amount} ఖర్చు రాయండి`,
  paidFromCash: 'నగదు నుండి ఖర్చు',
  whichShops: 'ఏ దుకాణానిది',
  chooseShop: 'దుకాణం ఎంచుకోండి',
  spentOn: 'దేనిపై ఖర్చు',
  chooseWhatFor: 'దేనిపై ఖర్చయిందో ఎంచుకోండి',
  writeWhatFor: 'ఖర్చు దేనికో రాయండి',
  paidBy: 'ఎలా చెల్లించారు',
  note: 'గమనిక (కావాలంటే)',
  headNotCreated: 'ఈ ఖర్చు పేరును చేర్చలేకపోయాం. యజమాని లేదా మేనేజర్\u200cను అడగండి.',
  // '₹120' passed as `amount` appears unchanged at the start of the message.
  written: (amount) => `${amount} ఖర్చు రాశాం`,
  notWritten: 'ఖర్చు నమోదు కాలేదు. కాసేపటి తర్వాత మళ్ళీ ప్రయత్నించండి.',
  // Needs the old amount, so a caller has to keep it from before the change.
  changed: (amount) => `ఖర్చు మార్చారు, పాత ${amount} తిరిగి వచ్చింది`,
  deleted: (amount) => `ఖర్చు తొలగించారు, ${amount} తిరిగి వచ్చింది`,
} satisfies SameAs<typeof en>
