/*
 * Gives the pen's words in Kannada, checked against the type of the English texts.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * `satisfies` checks the object without widening it, so the export keeps its own exact keys. The
 * discard texts are one question and its two answers.
 */
export default {
  'pen.draw': 'ಫೋಟೋ ಮೇಲೆ ಬರೆಯಿರಿ',
  'pen.done': 'ಆಯಿತು',
  'pen.undo': 'ಹಿಂದಕ್ಕೆ (ಒತ್ತಿ ಹಿಡಿಯಿರಿ: ಎಲ್ಲ ಅಳಿಸಿ)',
  'pen.close': 'ಮುಚ್ಚಿ',
  'pen.text': 'ಬರಹ',
  'pen.tool.pen': 'ಪೆನ್',
  'pen.tool.marker': 'ಮಾರ್ಕರ್',
  'pen.tool.circle': 'ವೃತ್ತ',
  'pen.tool.arrow': 'ಬಾಣ',
  'pen.tool.blur': 'ಮಸುಕು',
  'pen.width': 'ಗೆರೆಯ ದಪ್ಪ',
  'pen.colour': 'ಬಣ್ಣ',
  'pen.caption': 'ಏನಾದರೂ ಬರೆಯಿರಿ…',
  'pen.send': 'ಕಳುಹಿಸಿ',
  'pen.discard': 'ಬಿಡಿಸಿದ್ದನ್ನು ಅಳಿಸಬೇಕೆ?',
  'pen.discard_yes': 'ಅಳಿಸಿ',
  'pen.discard_no': 'ಇರಲಿ',
  'pen.open_failed': 'ಫೋಟೋ ತೆರೆಯಲಿಲ್ಲ. ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.',
  'pen.save_failed': 'ಬಿಡಿಸಿದ್ದನ್ನು ಉಳಿಸಲಾಗಲಿಲ್ಲ. ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.',
} satisfies SameAs<typeof en>
