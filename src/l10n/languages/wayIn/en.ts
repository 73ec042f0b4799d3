/**
 * Bundles the English texts of the app's frame, login and phone code.
 */
export default import.meta.glob<object>(
  ['/src/{app,kit,l10n}/**/texts/en.ts', '/src/{features/login,data/phoneCode}/**/texts/en.ts'],
  {
    eager: true,
    import: 'default',
  },
)
