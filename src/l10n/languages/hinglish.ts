/**
 * Bundles the default export of each Hinglish text file, keyed by path.
 */
export default import.meta.glob<object>('/src/**/texts/hinglish.ts', { eager: true, import: 'default' })
