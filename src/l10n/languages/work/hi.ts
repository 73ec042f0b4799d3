export default import.meta.glob<object>(
  ['/src/{data,features}/**/texts/hi.ts', '!/src/{features/login,data/phoneCode}/**'],
  {
    eager: true,
    import: 'default',
  },
)
