/**
 * Bundles the Hindi texts of the app's frame, login and phone code.
 */
export default import.meta.glob<object>(
  ['/src/{app,kit,l10n}/**/texts/hi.ts', '/src/{features/login,data/phoneCode}/**/texts/hi.ts'],
  {
    eager: true,
    import: 'default',
  },
)
