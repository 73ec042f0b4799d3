/**
 * Bundles English texts of four data folders and of features, where the negated pattern takes out
 * login, home and chat.
 */
export default import.meta.glob<object>(
  [
    '/src/{features,data/suppliers,data/banks,data/expenses,data/corrections}/**/texts/en.ts',
    '!/src/features/{login,home,chat}/**',
  ],
  { eager: true, import: 'default' },
)
