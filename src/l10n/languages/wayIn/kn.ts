/**
 * Bundles the Kannada texts of the app's frame, login and phone code.
 */
export default import.meta.glob<object>(
  ['/src/{app,kit,l10n}/**/texts/kn.ts', '/src/{features/login,data/phoneCode}/**/texts/kn.ts'],
  {
    eager: true,
    import: 'default',
  },
)
