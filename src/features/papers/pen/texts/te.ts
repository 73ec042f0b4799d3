/*
 * Gives the pen's words in Telugu, checked against the type of the English texts.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * The keys are what the code looks texts up by and stay as they are; only the words on the right
 * are for translating.
 */
export default {
  'pen.draw': 'ఫోటోపై రాయండి',
  'pen.done': 'అయింది',
  'pen.undo': 'వెనక్కి (నొక్కి ఉంచండి: అన్నీ తీసేయండి)',
  'pen.close': 'మూసివేయండి',
  'pen.text': 'రాత',
  'pen.tool.pen': 'పెన్',
  'pen.tool.marker': 'మార్కర్',
  'pen.tool.circle': 'వృత్తం',
  'pen.tool.arrow': 'బాణం',
  'pen.tool.blur': 'మసక',
  'pen.width': 'గీత మందం',
  'pen.colour': 'రంగు',
  'pen.caption': 'ఏదైనా రాయండి…',
  'pen.send': 'పంపండి',
  'pen.discard': 'గీసినది తీసేయాలా?',
  'pen.discard_yes': 'తీసేయండి',
  'pen.discard_no': 'ఉంచండి',
  'pen.open_failed': 'ఫోటో తెరుచుకోలేదు. మళ్ళీ ప్రయత్నించండి.',
  'pen.save_failed': 'గీసినది సేవ్ కాలేదు. మళ్ళీ ప్రయత్నించండి.',
} satisfies SameAs<typeof en>
