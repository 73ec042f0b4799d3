import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  noneCreated: 'ಆರಿಸಿದ ಬ್ರ್ಯಾಂಡ್\u200cಗಳಿಂದ ಯಾವ ಸರಕನ್ನೂ ಪಟ್ಟಿಗೆ ಸೇರಿಸಲಾಗಲಿಲ್ಲ.',
  nameRequired: 'ಬ್ರ್ಯಾಂಡ್ ಹೆಸರು ಬರೆಯಿರಿ',
  categoryRequired: 'ವಿಧ ಆರಿಸಿ',
  sizeRequired: 'ಅಳತೆ ಆರಿಸಿ',
  costBelowZero: 'ಖರೀದಿ ಬೆಲೆ 0 ಗಿಂತ ಕಡಿಮೆ ಇರಬಾರದು',
  priceBelowZero: 'ಮಾರುವ ಬೆಲೆ 0 ಗಿಂತ ಕಡಿಮೆ ಇರಬಾರದು',
  mrpBelowPrice: 'MRP ಮಾರುವ ಬೆಲೆಗಿಂತ ಕಡಿಮೆ ಇರಬಾರದು',
} satisfies SameAs<typeof en>
