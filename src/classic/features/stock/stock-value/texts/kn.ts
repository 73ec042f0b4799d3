/*
 * Kannada words for the stock value page, checked by the compiler against the shape of `en.ts`.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  worthOf: (shop) => `ಸ್ಟಾಕ್\u200cನ ಬೆಲೆ · ${shop}`,
  enterPurchase: 'ಖರೀದಿ ದಾಖಲಿಸಿ',
  notLoaded: 'ಸರಕಿನ ಪಟ್ಟಿ ಲೋಡ್ ಆಗಲಿಲ್ಲ',
  noShop: 'ಅಂಗಡಿ ಆರಿಸಿಲ್ಲ.',
  cost: 'ಖರೀದಿ ಬೆಲೆಯಲ್ಲಿ',
  mrp: 'MRP ಯಲ್ಲಿ',
  both: 'ಕೆಲವು ಖರೀದಿ ಬೆಲೆಯಲ್ಲಿ, ಕೆಲವು MRP ಯಲ್ಲಿ',
  notCome: 'ಬೆಲೆ ಇನ್ನೂ ಲೋಡ್ ಆಗಿಲ್ಲ',
  noGoods: 'ಇನ್ನೂ ಸರಕು ಇಲ್ಲ',
  noStockAnswer: 'ಸ್ಟಾಕ್ ಲೋಡ್ ಆಗಲಿಲ್ಲ',
  noPrices: 'ಬೆಲೆ ದಾಖಲಾಗಿಲ್ಲ',
  noPricesOnServer: 'ಸರ್ವರ್\u200cನಲ್ಲಿ ಬೆಲೆ ಇಲ್ಲ',
  noneInShop: 'ಈ ಅಂಗಡಿಯಲ್ಲಿ ಇನ್ನೂ ಸರಕು ಇಲ್ಲ.',
  setUpByAi: 'AI ಮೂಲಕ ಸ್ಟಾಕ್ ದಾಖಲಿಸಿ',
  fromPages: 'ರಿಜಿಸ್ಟರ್ ಪುಟಗಳ ಫೋಟೋದಿಂದ',
  low: 'ಕಡಿಮೆ ಉಳಿದಿದೆ',
  lowMeans: (n) => `ಕಡಿಮೆ: ${n} ಅಥವಾ ಅದಕ್ಕಿಂತ ಕಡಿಮೆ, ಕನಿಷ್ಠ ಮಿತಿ ಇಲ್ಲದ ಕಡೆ`,
  out: 'ಖಾಲಿ',
  findBrand: 'ಬ್ರ್ಯಾಂಡ್ ಹುಡುಕಿ',
  nothingFound: 'ಏನೂ ಸಿಗಲಿಲ್ಲ.',
} satisfies SameAs<typeof en>
