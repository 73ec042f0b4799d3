export default import.meta.glob<object>(['/src/{data,features}/**/texts/hi.ts', '!/src/features/login/**'], {
  eager: true,
  import: 'default',
})
