/*
 * Draws a cash note as a small tag with the rupee sign and its value, tinted in the colour that
 * the table below gives for it.
 */
import { inkOf } from '#classic/kit/theme/tones.ts'
import type { Note } from '#data/money/cash/count/CountedNotes.ts'
import { Tag } from '#kit/controls/Tag.tsx'

/** As each note is known by its colour. */
const noteColours: Readonly<Record<Note, string>> = {
  500: 'var(--purple)',
  200: 'var(--orange)',
  100: 'var(--blue)',
  50: 'var(--green)',
  20: 'var(--red)',
  10: 'var(--ink-soft)',
}

/**
 * One colour serves twice: through inkOf for the text, and as 14% mixed into the surface for the
 * fill, so the tint follows the theme's surface.
 */
export const NoteChip = ({ note }: { note: Note }) => (
  <Tag
    label={`₹${note}`}
    ink={inkOf(noteColours[note])}
    fill={`color-mix(in srgb, ${noteColours[note]} 14%, var(--surface))`}
  />
)
