export default import.meta.glob<object>(
  [
    '/src/features/!(login|home|chat)/**/texts/en.ts',
    '/src/data/{suppliers,banks,expenses,corrections}/**/texts/en.ts',
  ],
  { eager: true, import: 'default' },
)
