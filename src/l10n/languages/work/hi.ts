/**
 * Bundles Hindi texts of home, chat and most data folders: the doubly negated pattern drops the
 * features other than those two.
 */
export default import.meta.glob<object>(
  [
    '/src/{data,features}/**/texts/hi.ts',
    '!/src/{features/login,data/phoneCode}/**',
    '!/src/features/!(home|chat)/**',
    '!/src/data/{suppliers,banks,expenses,corrections}/**',
  ],
  { eager: true, import: 'default' },
)
