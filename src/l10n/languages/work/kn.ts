/**
 * Bundles Kannada texts of home, chat and the data folders that the second pattern doesn't drop.
 */
export default import.meta.glob<object>(
  [
    '/src/{data,features/home,features/chat}/**/texts/kn.ts',
    '!/src/data/{phoneCode,suppliers,banks,expenses,corrections}/**',
  ],
  { eager: true, import: 'default' },
)
