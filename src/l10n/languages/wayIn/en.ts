export default import.meta.glob<object>(['/src/{app,kit,l10n}/**/texts/en.ts', '/src/features/login/**/texts/en.ts'], {
  eager: true,
  import: 'default',
})
