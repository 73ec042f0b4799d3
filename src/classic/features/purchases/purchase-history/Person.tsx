import { formatIstDateTime } from '#core/time/dateText.ts'

interface PersonProps {
  title: string
  name: string
  role: string | undefined
  at: Date | undefined
}

/** Who has done something about a purchase, and when. */
export const Person = ({ title, name, role, at }: PersonProps) => (
  <p>
    <small>{title}</small>
    <b>{name || 'User'}</b>
    <small>{[role, at && formatIstDateTime(at)].filter(Boolean).join(' · ')}</small>
  </p>
)
