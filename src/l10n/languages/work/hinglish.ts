/**
 * Bundles Hinglish texts under `data` and `features`, without those of login.
 */
export default import.meta.glob<object>(['/src/{data,features}/**/texts/hinglish.ts', '!/src/features/login/**'], {
  eager: true,
  import: 'default',
})
