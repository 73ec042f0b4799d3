import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { characters } from '#kit/names/avatarOf.ts'

interface Props {
  name: string
  /** How many letters of it. */
  count?: number
  /** In place of a name. */
  none?: string
}

/** Whose row it is, by the first letters of his name. */
export const Letters = ({ name, count = 2, none = 'U' }: Props) => (
  <IconBox
    icon={<b aria-hidden="true">{characters(name.trim()).slice(0, count).join('').toUpperCase() || none}</b>}
    tone="var(--accent)"
    fill="var(--accent-wash)"
  />
)
