/**
 * The English words, whose type the other languages must match.
 */
export default { photoList: 'List of photos' }
