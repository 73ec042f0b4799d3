/**
 * Bundles English texts under `data` and `features`, without login and phone code.
 */
export default import.meta.glob<object>(
  ['/src/{data,features}/**/texts/en.ts', '!/src/{features/login,data/phoneCode}/**'],
  {
    eager: true,
    import: 'default',
  },
)
