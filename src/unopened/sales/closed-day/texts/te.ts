import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  closed: 'క్లోజ్ అయింది',
  open: 'ఇంకా క్లోజ్ కాలేదు',
  totalSale: 'మొత్తం అమ్మకం',
  tryAgain: 'మళ్ళీ ప్రయత్నించండి',
  auditTrail: 'ఎవరు ఏం చేశారు',
  noSaleEntry: 'అమ్మకం నమోదు లేదు',
  notClosed: 'రోజు క్లోజ్ కాలేదు',
  noClosingRecord: 'రోజు క్లోజ్ చేసిన రికార్డు సర్వర్\u200cలో లేదు',
  closedBy: (name) => `క్లోజ్ చేసినవారు: ${name}`,
  dayClosed: (date) => `రోజు క్లోజ్ అయింది: ${date}`,
  entriesAdded: (entries) => `నమోదైన అమ్మకాలు: ${entries}`,
  // The word for day changes with the count, so 1 has its own text.
  backdated: (days) => plural(days, `${days} రోజుల తర్వాత రాసింది`, '1 రోజు తర్వాత రాసింది'),
  // The reason is added outside the plural, so it follows both forms. The part before it repeats
  // the text above.
  backdatedExplained: (days) => `${plural(days, `${days} రోజుల తర్వాత రాసింది`, '1 రోజు తర్వాత రాసింది')} · కారణం రాసి ఉంది`,
  askClose: (date) => `${date} రోజును క్లోజ్ చేయాలా?`,
  closeExplained: 'క్లోజ్ చేశాక ఈ తేదీ లెక్క చూడగలరు అంతే. మార్చాలంటే కారణం రాయాలి.',
  // The same words as in entriesAdded, without a plural.
  salesOf: (entries) => `నమోదైన అమ్మకాలు: ${entries}`,
  purchases: 'కొనుగోళ్లు',
  variance: 'తేడా',
  freePurchases: (purchases) => `₹0గా రాసిన కొనుగోళ్లు: ${purchases}. ఇది సరిచేయకుండా రోజు క్లోజ్ చేస్తే స్టాక్, నగదు రెండింటిలోనూ తేడా ఉంటుంది.`,
  closeIt: 'అవును, క్లోజ్ చేయండి',
  mendPurchases: 'ముందు కొనుగోళ్లు సరిచేయండి',
  serverRefused: 'సర్వర్ రోజు క్లోజ్ చేయలేదు',
} satisfies SameAs<typeof en>
