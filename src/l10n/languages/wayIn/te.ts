/**
 * Bundles the Telugu texts of the app's frame, login and phone code.
 */
export default import.meta.glob<object>(
  ['/src/{app,kit,l10n}/**/texts/te.ts', '/src/{features/login,data/phoneCode}/**/texts/te.ts'],
  {
    eager: true,
    import: 'default',
  },
)
