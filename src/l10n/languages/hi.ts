/**
 * Bundles the default export of each Hindi text file, keyed by path.
 */
export default import.meta.glob<object>('/src/**/texts/hi.ts', { eager: true, import: 'default' })
