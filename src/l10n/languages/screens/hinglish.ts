/**
 * Bundles Hinglish texts of four data folders and of features besides login, home and chat.
 */
export default import.meta.glob<object>(
  [
    '/src/features/!(login|home|chat)/**/texts/hinglish.ts',
    '/src/data/{suppliers,banks,expenses,corrections}/**/texts/hinglish.ts',
  ],
  { eager: true, import: 'default' },
)
