/**
 * Bundles the default export of each Telugu text file, keyed by path.
 */
export default import.meta.glob<object>('/src/**/texts/te.ts', { eager: true, import: 'default' })
