/**
 * Bundles the Hinglish texts of the app's frame, login and phone code.
 */
export default import.meta.glob<object>(
  ['/src/{app,kit,l10n}/**/texts/hinglish.ts', '/src/{features/login,data/phoneCode}/**/texts/hinglish.ts'],
  {
    eager: true,
    import: 'default',
  },
)
