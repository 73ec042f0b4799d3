export default import.meta.glob<object>(['/src/{data,features}/**/texts/en.ts', '!/src/features/login/**'], {
  eager: true,
  import: 'default',
})
