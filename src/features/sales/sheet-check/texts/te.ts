/*
 * Telugu wording for the approval of a sheet.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  approve: 'ఆమోదించండి',
  askApproval: 'ఈ సేల్ షీట్\u200cను ఆమోదించాలా?',
  stockGoesDown: 'ఆమోదించగానే స్టాక్ తగ్గుతుంది.',
  correctSheet: 'సేల్ షీట్ సవరించండి',
  correctOrFill: (received) => `సంఖ్య సరిచేయండి. తర్వాత వచ్చిన బాటిళ్లు స్టాక్\u200cలో లేకపోతే, ముందు వాటిని «${received}» లో నమోదు చేయండి.`,
} satisfies SameAs<typeof en>
