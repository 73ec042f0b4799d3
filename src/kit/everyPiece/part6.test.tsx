/*
 * Tries the gallery pages at positions 5, 11, 17 and so on.
 */
import { tryPieces } from './tryPieces.tsx'

tryPieces(6)
