/*
 * Rates a photo by its size in bytes. The bounds run from the highest down, because the first one
 * exceeded decides.
 */
import { CancelledIcon, CheckCircleIcon, CheckedSealIcon, ErrorMarkIcon } from '#kit/icons.ts'

const KB = 1024
/**
 * The answer when no bound is exceeded, as for exactly 102,400 bytes, which is not above 100 KB.
 */
const LOW = { above: 0, label: 'Low', tone: 'var(--red)', Icon: CancelledIcon }
const QUALITIES = [
  { above: 500, label: 'Excellent', tone: 'var(--green)', Icon: CheckedSealIcon },
  { above: 200, label: 'Good', tone: 'var(--blue)', Icon: CheckCircleIcon },
  { above: 100, label: 'Fair', tone: 'var(--orange)', Icon: ErrorMarkIcon },
]

/** How good a photo probably is, by how large it is. */
export const imageQualityForSize = (bytes: number): typeof LOW =>
  QUALITIES.find(({ above }) => bytes > above * KB) ?? LOW
