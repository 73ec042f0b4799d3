/*
 * The Telugu texts for booking a purchase, checked against the type of the English ones, which are
 * not loaded at runtime.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  submitAgain: 'మళ్ళీ పంపండి: ఇది రెండుసార్లు సేవ్ కాదు.',
  'purchase.receipt_unverified': 'ఈ కొనుగోలు సేవ్ అయిందో లేదో ఖచ్చితంగా తెలియదు: {shop} · {date}. మళ్ళీ పంపే ముందు కొనుగోళ్ల జాబితా చూడండి.',
  'purchase.checkpoint_failed': 'ఈ తనిఖీ ఈ ఫోన్\u200cలో సేవ్ కాలేదు. దీన్ని మూసేయకండి, మళ్ళీ సేవ్ చేయండి. కొనుగోలును మళ్ళీ పంపకండి.',
  'purchase.check_history': 'కొనుగోళ్ల జాబితా చూడండి',
  'purchase.retry_checkpoint': 'మళ్ళీ సేవ్ చేయండి',
  'purchase.vendor_missing': 'ఈ సరఫరాదారు మీ జాబితాలో లేరు',
  'purchase.create': 'జోడించండి',
  'purchase.create_vendor': 'కొత్త సరఫరాదారును జోడించండి',
  'purchase.vendor_name': 'పేరు',
  'purchase.vendor_phone': 'ఫోన్ నంబర్',
  'purchase.vendor_address': 'చిరునామా',
  'purchase.save': 'సేవ్ చేయండి',
  'purchase.vendor_created': 'సరఫరాదారును చేర్చాం',
  'purchase.vendor_linked': 'ఈ సరఫరాదారు ముందే జాబితాలో ఉన్నారు, బిల్లు వారి పేరుకే చేరింది',
  'purchase.save_failed': 'సేవ్ కాలేదు',
} satisfies SameAs<typeof en>
