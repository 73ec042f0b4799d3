export default import.meta.glob<object>(['/src/{data,features}/**/texts/kn.ts', '!/src/features/login/**'], {
  eager: true,
  import: 'default',
})
