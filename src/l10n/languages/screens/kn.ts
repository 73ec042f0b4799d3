/**
 * Bundles Kannada texts of four data folders and of features besides login, home and chat.
 */
export default import.meta.glob<object>(
  [
    '/src/features/!(login|home|chat)/**/texts/kn.ts',
    '/src/data/{suppliers,banks,expenses,corrections}/**/texts/kn.ts',
  ],
  { eager: true, import: 'default' },
)
