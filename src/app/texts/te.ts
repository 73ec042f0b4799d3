/*
 * Telugu wording under the keys of `en.ts`, whose type is all that is imported.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  tagline: 'దుకాణం లెక్కలన్నీ, మీ ఫోన్\u200cలో',
  storageBlocked: 'Brevanto ఈ ఫోన్\u200cలో ఏమీ భద్రపరచలేకపోతోంది',
  storageBlockedHint: 'బ్రౌజర్ సెట్టింగ్స్\u200cలో ఈ పేజీకి సైట్ డేటాను అనుమతించండి, తర్వాత మళ్ళీ ప్రయత్నించండి.',
  insecureAddress: 'Brevanto సురక్షితమైన లింక్\u200cలో మాత్రమే పనిచేస్తుంది. https:// తో మొదలయ్యే లింక్ తెరవండి.',
  browserTooOld: 'ఈ బ్రౌజర్ Brevantoకు చాలా పాతది. దాన్ని అప్\u200cడేట్ చేసి, యాప్\u200cను మళ్ళీ తెరవండి.',
  phoneIsFull: 'ఫోన్ నిండిపోయింది. కొంత చోటు ఖాళీ చేయండి, లేదంటే తర్వాతిసారి యాప్ తెరిచినప్పుడు మళ్ళీ లాగిన్ అవ్వాల్సి రావచ్చు.',
  broken: 'Brevanto ఆగిపోయింది. దాన్ని మళ్ళీ తెరవండి.',
} satisfies SameAs<typeof en>
