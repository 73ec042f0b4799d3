/*
 * Tries the gallery pages at positions 3, 9, 15 and so on.
 */
import { tryPieces } from './tryPieces.tsx'

tryPieces(4)
