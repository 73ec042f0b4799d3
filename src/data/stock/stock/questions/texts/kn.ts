/*
 * Kannada wording of the register questions, held to the English texts by `satisfies`, so that
 * both have the same keys and fitting parameters.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  pageAndRow: (page, row) => `ಹಾಳೆ ${page}, ಸಾಲು ${row}`,
  openingToClosing: (rowRef, opening, receipt, sale, expected, closing) =>
    `${rowRef}: ಓಪನಿಂಗ್ ${opening} + ರಿಸೀಟ್ ${receipt} − ಸೇಲ್ ${sale} = ${expected} ಆಗುತ್ತದೆ, ಕ್ಲೋಸಿಂಗ್ ${closing} ಎಂದು ಬರೆದಿದೆ`,
  closingUnclear: (rowRef) => `${rowRef}: ಕ್ಲೋಸಿಂಗ್ ಸ್ಪಷ್ಟವಾಗಿ ಓದಲಾಗುತ್ತಿಲ್ಲ`,
  // `rowRef` is the place without the product, since the product follows in «»; with it in both,
  // the name would be said twice.
  itemUnclear: (rowRef, item) => `${rowRef}: «${item}» ಯಾವ ಸರಕು ಎಂದು ಸ್ಪಷ್ಟವಿಲ್ಲ`,
  pageTooOld: (page, date) => `ಹಾಳೆ ${page}: ರಿಜಿಸ್ಟರ್ ದಿನಾಂಕ ${date}, 7 ದಿನಕ್ಕಿಂತ ಹಳೆಯದು — ಇಂದಿನ ಹಾಳೆ ಕಳುಹಿಸಿ`,
  pageWithoutDate: (page) => `ಹಾಳೆ ${page}: ದಿನಾಂಕ ಕಾಣಲಿಲ್ಲ — ದಿನಾಂಕವಿರುವ ಪೂರ್ತಿ ಹಾಳೆ ಕಳುಹಿಸಿ`,
  pagePhotoUnclear: (page) => `ಹಾಳೆ ${page}: ಫೋಟೋ ಸ್ಪಷ್ಟವಿಲ್ಲ — ಮತ್ತೆ ಕಳುಹಿಸಿ`,
  sendAnswers: 'ಇವುಗಳ ಉತ್ತರ ಅಥವಾ ಸ್ಪಷ್ಟ ಫೋಟೋವನ್ನು ಇದೇ ಗುಂಪಿನಲ್ಲಿ ಕಳುಹಿಸಿ',
} satisfies SameAs<typeof en>
