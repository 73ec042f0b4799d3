/**
 * Bundles the default export of each English text file, keyed by path.
 */
export default import.meta.glob<object>('/src/**/texts/en.ts', { eager: true, import: 'default' })
