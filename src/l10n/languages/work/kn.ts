export default import.meta.glob<object>(
  ['/src/{data,features}/**/texts/kn.ts', '!/src/{features/login,data/phoneCode}/**'],
  {
    eager: true,
    import: 'default',
  },
)
