/**
 * Bundles the default export of each Kannada text file, keyed by path.
 */
export default import.meta.glob<object>('/src/**/texts/kn.ts', { eager: true, import: 'default' })
